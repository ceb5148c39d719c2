import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { fetchTheme } from '@/api/home'
import { DEFAULT_THEME_INDEX, paletteOf, type DerivedPalette } from '@/core/ui/theme'
import { getStored, setStored } from '@/platform/storage'
import { loadBootstrap } from './visible-routes'

/** The colours that the back end has chosen for the app. Style sheets get them as variables on `html`. */
export const useAppStore = defineStore('app', () => {
  /** '' if none is stored. */
  const themeIndex = ref(indexFrom(getStored('appThemeIndex')))
  const colours = computed(() => paletteOf(themeIndex.value))

  function applyCached() {
    if (themeIndex.value !== '') paint(colours.value)
  }

  async function loadTheme() {
    const bootstrap = await loadBootstrap()
    const answer = bootstrap ? bootstrap.theme : await fetchTheme().catch(() => null)
    const index = indexFrom(answer?.theme)
    if (index !== '') apply(index)
  }

  function resetTheme() {
    apply(DEFAULT_THEME_INDEX)
  }

  function apply(index: number) {
    themeIndex.value = index
    setStored('appThemeIndex', index)
    paint(colours.value)
  }

  return { themeIndex, colours, applyCached, loadTheme, resetTheme }
})

/** A colour of the current theme, for drawings that can't use a CSS variable. */
export function themeColor(key: keyof DerivedPalette = 'primary'): string {
  return useAppStore().colours[key]
}

function indexFrom(value: unknown): number | '' {
  const index = Number(value ?? NaN)
  return value === '' || Number.isNaN(index) ? '' : index
}

function paint(colours: DerivedPalette) {
  for (const [key, colour] of Object.entries(colours)) {
    const name = key.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)
    document.documentElement.style.setProperty(`--fyw-${name}`, colour)
  }
}
