import { failure } from './failure'
import { keepFile } from './files'

/** Sizes the canvas for the screen's density and clears it. What is drawn then is measured in CSS px. */
export function startDrawing(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const density = window.devicePixelRatio
  canvas.width = Math.round(canvas.clientWidth * density)
  canvas.height = Math.round(canvas.clientHeight * density)
  const pen = canvas.getContext('2d')!
  pen.scale(density, density)
  return pen
}

/** Where a finger or pointer is, measured from the element's corner. */
export function pointOn(element: Element, { clientX, clientY }: Touch | MouseEvent): { x: number; y: number } {
  const { left, top } = element.getBoundingClientRect()
  return { x: clientX - left, y: clientY - top }
}

/** The path of the drawing as a PNG picture, to show, save or upload. */
export async function exportCanvas(canvas: HTMLCanvasElement, name: string): Promise<string> {
  return keepFile(await canvasToBlob(canvas, 'image/png'), name)
}

export function canvasToBlob(canvas: HTMLCanvasElement, type: string, quality?: number): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(failure('canvas'))), type, quality),
  )
}
