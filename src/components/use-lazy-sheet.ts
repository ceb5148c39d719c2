import { type Component, reactive, ref, shallowRef } from 'vue'
import { whileOnTop } from '@/core/stay'
import { toast } from '@/core/ui'
import { lazily } from '@/platform/lazy'

const SLOW_MS = 300

/**
 * A sheet whose code comes with the first tap: `<component :is="trend.sheet" v-model:show="trend.shown" />`, and
 * `@click="trend.open"`.
 */
export function useLazySheet<Sheet extends Component>(load: () => Promise<{ default: Sheet }>) {
  const loadSheet = lazily(load)
  const sheet = shallowRef<Sheet>()
  const shown = ref(false)

  async function open() {
    const isHere = whileOnTop()
    let isSlow = false
    const timer = setTimeout(() => {
      isSlow = true
      toast('加载中') // no mask: who doesn't want to wait goes on
    }, SLOW_MS)
    try {
      sheet.value = (await loadSheet()).default
      shown.value = isHere()
      if (isSlow) toast('')
    } catch {
      toast('网络异常，请重试')
    } finally {
      clearTimeout(timer)
    }
  }

  return reactive({ sheet, shown, open })
}
