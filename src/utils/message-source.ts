import { usePageQuery } from '@/platform/pages'

const SOURCE_NAMES: Readonly<Record<string, string>> = {
  warehouse: '仓储',
  logistics: '物流',
  quality: '质检',
  buy: '交易',
  dispatch: '系统',
}

/**
 * For pages with messages or to-dos: reads from the address whether to show only those of one area, as in
 * "?sourceModule=quality". Call this in the setup.
 */
export function useMessageSource() {
  const sourceModule = usePageQuery().sourceModule?.trim().toLowerCase() || undefined
  return { sourceModule, sourceName: SOURCE_NAMES[sourceModule ?? ''] }
}
