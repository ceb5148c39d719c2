import type { Option } from '@/core/format/options'

type Names = readonly (string | null | undefined)[]

/**
 * The names of options from the back end, such as units, each once. [] if it has none or the request fails: then the
 * app offers its own.
 */
export async function offeredNames(answer: Promise<Names>): Promise<string[]> {
  const names = await answer.catch((error: unknown) => {
    console.warn('[ship] 选项加载失败，使用内置选项：', error)
    return []
  })
  return [...new Set(names.flatMap((name) => name?.trim() || []))]
}

export function optionOf(name: string): Option<string> {
  return { value: name, label: name }
}
