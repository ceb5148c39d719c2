import { button, element, openDialog } from './dialog'
import { failure } from './failure'
import { isNative } from './shell'
import './scanner.css'

/** Reads QR codes from a video. Only some browsers have it, and TypeScript does not declare it yet. */
declare class BarcodeDetector {
  constructor(options: { formats: string[] })
  detect(source: HTMLVideoElement): Promise<{ rawValue: string }[]>
}

const HINT = '将二维码放入画面中'
const LOOK_EVERY_MS = 150

export function canScan(): boolean {
  return isNative || ('BarcodeDetector' in window && 'mediaDevices' in navigator)
}

let isScanning = false

/**
 * Scans a QR code with the camera and returns its text. Rejects if the user cancels, denies the camera or has no
 * scanner: `errMsg` tells which. A call during another scan, as by a double tap, is rejected like a cancel.
 */
export async function scan(): Promise<string> {
  if (isScanning) throw failure('scan', 'cancel')
  isScanning = true
  try {
    return await (isNative ? scanOnPhone() : scanInBrowser())
  } finally {
    isScanning = false
  }
}

async function scanOnPhone(): Promise<string> {
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } = await import('@capacitor/barcode-scanner')
  try {
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
      hint: CapacitorBarcodeScannerTypeHint.QR_CODE,
      scanInstructions: HINT,
      cancelButtonAccessibilityLabel: '取消',
    })
    return ScanResult
  } catch (error) {
    throw failure('scan', error)
  }
}

async function scanInBrowser(): Promise<string> {
  const camera = await openCamera()
  try {
    const text = await openDialog<string>('scanner', HINT, (close) => {
      const view = element('video')
      view.srcObject = camera
      view.muted = true
      view.playsInline = true
      view.autoplay = true
      view.addEventListener('playing', () => void lookForCode(view, close), { once: true })
      return [view, element('p', '', HINT), button('button', '取消', () => close())]
    })
    if (text === undefined) throw failure('scan', 'cancel')
    return text
  } finally {
    camera.getTracks().forEach((track) => track.stop())
  }
}

async function openCamera(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  } catch (error) {
    throw failure('scan', (error as Error).name === 'NotAllowedError' ? 'permission denied' : 'not supported')
  }
}

async function lookForCode(view: HTMLVideoElement, found: (text: string) => void): Promise<void> {
  const detector = new BarcodeDetector({ formats: ['qr_code'] })
  while (view.isConnected) {
    const [code] = await detector.detect(view).catch(() => [])
    if (code) return found(code.rawValue)
    await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS))
  }
}
