/** A PNG in base64. `colourAt` returns the red, green, blue and opacity of a pixel, from 0 to 255. */
export async function drawPng(
  width: number,
  height: number,
  colourAt: (x: number, y: number) => readonly number[],
): Promise<string> {
  // Each row starts with a filter byte, left at 0 for no filter. With a width of 2, rows take 9
  // bytes, and pixel (1, 1) starts at 9 + 1 + 4 = 14.
  const rows = new Uint8Array((width * 4 + 1) * height)
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) rows.set(colourAt(x, y), y * (width * 4 + 1) + 1 + x * 4)
  }
  const pixels = new Blob([rows]).stream().pipeThrough(new CompressionStream('deflate'))
  const header = [...bytesOf(width), ...bytesOf(height), 8, 6, 0, 0, 0]
  const png = [
    ...[0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a],
    ...chunk('IHDR', header),
    ...chunk('IDAT', [...new Uint8Array(await new Response(pixels).arrayBuffer())]),
    ...chunk('IEND', []),
  ]
  return btoa(png.map((byte) => String.fromCharCode(byte)).join(''))
}

function chunk(type: string, data: readonly number[]): number[] {
  const body = [...type].map((letter) => letter.charCodeAt(0)).concat(data)
  // The length counts only the data, but the checksum covers the type as well.
  return [...bytesOf(data.length), ...body, ...bytesOf(checksum(body))]
}

function bytesOf(value: number): number[] {
  // Most significant byte first: 256 gives 0, 0, 1, 0. `>>>` also handles the negative numbers
  // that `checksum` can return.
  return [value >>> 24, (value >>> 16) & 255, (value >>> 8) & 255, value & 255]
}

function checksum(bytes: readonly number[]): number {
  let crc = -1
  for (const byte of bytes) {
    crc ^= byte
    for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? 0xedb88320 : 0)
  }
  return ~crc
}
