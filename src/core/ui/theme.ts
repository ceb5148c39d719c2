/** The theme colours. The back end chooses one by its index. */
export const themeColorOptions = [
  { value: 0, label: '活力橙', color: '#FE5C2D' },
  { value: 1, label: '生鲜绿', color: '#1B7548' },
  { value: 2, label: '魅力粉', color: '#FF5C8D' },
  { value: 3, label: '科技蓝', color: '#2F6BFF' },
  { value: 4, label: '亮黑色', color: '#1F1F1F' },
  { value: 5, label: '香槟金', color: '#C9A46A' },
  { value: 6, label: '丁香紫', color: '#8A63D2' },
  { value: 7, label: '热情红', color: '#E2231A' },
] as const

export const DEFAULT_THEME_INDEX = 1

export interface DerivedPalette {
  primary: string
  primaryLight: string
  primaryBg: string
  primaryBorder: string
  // the background of page headers: a gradient, and a glow that fades out
  heroFrom: string
  heroTo: string
  heroGlow: string
  heroGlowFade: string
}

/** Palettes chosen by hand, by theme index. Those of other themes are derived from the theme's colour. */
const THEME_PRESETS: Partial<Record<number, Omit<DerivedPalette, 'primary'>>> = {
  [DEFAULT_THEME_INDEX]: {
    primaryLight: '#76AC91',
    primaryBg: '#EEF5F2',
    primaryBorder: '#A8D4B8',
    heroFrom: '#0C8D51',
    heroTo: '#1B7548',
    heroGlow: 'rgba(119,208,142,0.65)',
    heroGlowFade: 'rgba(119,208,142,0)',
  },
}

/** Colours for templates and scripts. The `primary` ones follow the chosen theme, by CSS variables on `html`. */
export const ThemePalette = {
  primary: 'var(--fyw-primary, #1b7548)',
  primaryLight: 'var(--fyw-primary-light, #76ac91)',
  primaryBg: 'var(--fyw-primary-bg, #eef5f2)',
  primaryBorder: 'var(--fyw-primary-border, #a8d4b8)',
  warn: '#f0a71f',
  warnLight: '#f0a94a',
  warnBg: '#fdf3e6',
  price: '#f06915',
  up: '#e35454',
  down: '#0e8e4e',
  tip: '#c08608',
  tipBg: '#fff8e6',
  text: '#28312c',
  textSub: '#6c726f',
  textWeak: '#999999',
  textFaint: '#bbbbbb',
  line: '#edeeed',
  bg: '#f5f7f5',
  card: '#ffffff',
  thumbBg: '#eef0f2',
} as const

/** A background with a lighter corner. In the default theme, small white text is legible on all of it. */
export const primaryGradient = `linear-gradient(135deg, transparent, rgba(255, 255, 255, 0.1)), ${ThemePalette.primary}`

/** The palette of a theme, or of the default theme if there is no such index. */
export function paletteOf(index: number | ''): DerivedPalette {
  const { value, color } =
    themeColorOptions.find((option) => option.value === index) ?? themeColorOptions[DEFAULT_THEME_INDEX]
  return { primary: color, ...(THEME_PRESETS[value] ?? derivePalette(color)) }
}

function derivePalette(primary: string): Omit<DerivedPalette, 'primary'> {
  const channels = hexToRgb(primary)
  const [hue, saturation, lightness] = rgbToHsl(channels)
  const saturationPlus = (change: number) => (saturation === 0 ? 0 : saturation + change) // a grey stays grey
  const glow = hslToRgb(hue - 14, saturationPlus(-14), lightness + 36)
  return {
    primaryLight: toHex(channels.map((channel) => channel + (255 - channel) * 0.22)),
    primaryBg: `rgba(${channels},0.08)`,
    primaryBorder: `rgba(${channels},0.25)`,
    heroFrom: toHex(hslToRgb(hue + 2, saturationPlus(22), lightness + 2)),
    heroTo: primary,
    heroGlow: `rgba(${glow},0.65)`,
    heroGlowFade: `rgba(${glow},0)`,
  }
}

type Channels = [red: number, green: number, blue: number]

function hexToRgb(color: string): Channels {
  const value = parseInt(color.slice(1), 16)
  return [value >> 16, (value >> 8) & 255, value & 255]
}

function toHex(channels: number[]): string {
  return `#${channels.map((channel) => Math.round(channel).toString(16).padStart(2, '0')).join('')}`
}

/** Hue in degrees, saturation and lightness in percent, all whole numbers. */
function rgbToHsl(channels: Channels): [hue: number, saturation: number, lightness: number] {
  const [red, green, blue] = channels.map((channel) => channel / 255) as Channels
  const max = Math.max(red, green, blue)
  const min = Math.min(red, green, blue)
  const spread = max - min
  const lightness = (max + min) / 2
  const percent = (share: number) => Math.round(share * 100)
  if (spread === 0) return [0, 0, percent(lightness)]

  const saturation = spread / (lightness > 0.5 ? 2 - max - min : max + min)
  let sector = (red - green) / spread + 4
  if (max === red) sector = (green - blue) / spread + (green < blue ? 6 : 0)
  else if (max === green) sector = (blue - red) / spread + 2
  return [Math.round(sector * 60), percent(saturation), percent(lightness)]
}

function hslToRgb(hue: number, saturation: number, lightness: number): Channels {
  const share = (percent: number) => Math.min(100, Math.max(0, percent)) / 100
  const light = share(lightness)
  const reach = share(saturation) * Math.min(light, 1 - light)
  const channel = (offset: number) => {
    const k = (offset + hue / 30) % 12
    return Math.round(255 * (light - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1))))
  }
  return [channel(0), channel(8), channel(4)]
}
