import type { Id } from '@/core/format/id'
import { get, post, type RequestOptions } from '@/core/request/request'

/** What a scanned code belongs to. The app opens `route`, or else the page for this `type`. */
export interface ScanTarget {
  route?: string | null
  type?: string | null
  code?: string | null
  objectNo?: string | null
}

export function resolveScanByToken(type: string, token: string): Promise<ScanTarget | null> {
  return post('app/scan/decrypt', { type, token }, { readOnly: true })
}

export function resolveScanByCode(type: string, code: string): Promise<ScanTarget | null> {
  return post('app/scan/resolve', { type, code }, { readOnly: true })
}

/** The content of the QR code for an object. */
export function fetchScanQrContent(
  type: string,
  bizKey: Id,
  options?: RequestOptions,
): Promise<{ content?: string | null } | null> {
  return get('app/scan/qrcode', { type, bizKey }, options)
}
