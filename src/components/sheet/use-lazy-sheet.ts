import { type Component, defineComponent, h, reactive, ref, type ShallowRef, shallowRef } from 'vue'
import { markTopPage } from '@/core/page/top-page'
import { toast } from '@/core/ui/feedback'
import { withImportRetry } from '@/platform/import-retry'

const SLOW_MS = 300

/**
 * Returns a function that loads the code of a sheet. It resolves to undefined if loading fails, or if the user has left
 * the page meanwhile.
 */
function sheetFetcher<Sheet extends Component>(load: () => Promise<{ default: Sheet }>) {
  const loadSheet = withImportRetry(load)

  return async (): Promise<Sheet | undefined> => {
    const isHere = markTopPage()
    let isSlow = false
    const timer = setTimeout(() => {
      isSlow = true
      toast('加载中') // blocks nothing: users who don't want to wait can go on
    }, SLOW_MS)
    try {
      const sheet = (await loadSheet()).default
      if (isSlow) toast('')
      return isHere() ? sheet : undefined
    } catch {
      toast('网络异常，请重试')
    } finally {
      clearTimeout(timer)
    }
  }
}

/**
 * A sheet whose code is loaded when it is first opened:
 * `const trend = useLazySheet(() => import('./trend-sheet.vue'))`, then
 * `<component :is="trend.sheet" v-model:show="trend.shown" />` and `@click="trend.open"`.
 */
export function useLazySheet<Sheet extends Component>(load: () => Promise<{ default: Sheet }>) {
  const fetchSheet = sheetFetcher(load)
  const sheet = shallowRef<Sheet>()
  const shown = ref(false)

  async function open() {
    const fetched = await fetchSheet()
    if (!fetched) return
    sheet.value = fetched
    shown.value = true
  }

  // Until the sheet is loaded, `sheet` is undefined. With that in its type, Vue's compiler would not check any props.
  return reactive({ sheet: sheet as ShallowRef<Sheet>, shown, open })
}

/**
 * Like `useLazySheet`, for a sheet that `v-if` opens. Use it in the template like an imported component:
 * `const CertSheet = lazySheet(() => import('./cert-sheet.vue'))`.
 */
export function lazySheet<Sheet extends Component>(load: () => Promise<{ default: Sheet }>): Sheet {
  const fetchSheet = sheetFetcher(load)

  const Opened = defineComponent((_, { emit, slots }) => {
    const sheet = shallowRef<Sheet>()
    void fetchSheet().then((fetched) => {
      sheet.value = fetched
      if (fetched) return
      emit('update:show', false)
      emit('close')
    })
    return () => sheet.value && h(sheet.value, null, slots)
  })
  return Opened as Component as Sheet
}
