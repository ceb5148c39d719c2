import { failure } from './failure'
import { keepFile } from './files'

/** Sizes the canvas for the screen's pixel density and clears it. Coordinates for drawing are in CSS px. */
export function startDrawing(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const density = window.devicePixelRatio
  canvas.width = Math.round(canvas.clientWidth * density)
  canvas.height = Math.round(canvas.clientHeight * density)
  const pen = canvas.getContext('2d')!
  pen.scale(density, density)
  return pen
}

/** The position of a finger or pointer, measured from the element's top left corner. */
export function pointOn(element: Element, { clientX, clientY }: Touch | MouseEvent): { x: number; y: number } {
  const { left, top } = element.getBoundingClientRect()
  return { x: clientX - left, y: clientY - top }
}

/** Makes a PNG file of the drawing. Returns its path, which can be shown, uploaded or saved to the album. */
export async function exportCanvas(canvas: HTMLCanvasElement, name: string): Promise<string> {
  return keepFile(await canvasToBlob(canvas, 'image/png'), name)
}

export function canvasToBlob(canvas: HTMLCanvasElement, type: string, quality?: number): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(failure('canvas'))), type, quality),
  )
}
