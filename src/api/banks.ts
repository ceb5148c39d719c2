/*
 * Loads the bank names from a back-end dictionary.
 */
import { get } from '@/core/request/request'
import { unnested } from './unnested'

export async function fetchBankNames(): Promise<string[]> {
  const rows = await unnested<{ dictLabel?: string | null }[]>(get('app/dict/public/bank_name'))
  // `flatMap` flattens `[]` to nothing, so rows without a label drop out.
  return (rows ?? []).flatMap(({ dictLabel }) => dictLabel || [])
}
