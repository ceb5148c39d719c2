/**
 * Builds a PDF by hand: wraps the text into rows, splits these into pages, writes numbered
 * objects, and ends with a table of their offsets. Text is written as hex, so the file is pure
 * ASCII and string lengths equal byte counts.
 */
const LINE_HEIGHT = 22
const LINES_PER_PAGE = 34
/** In characters. */
const MAX_LINE_LENGTH = 42

/** The source of a PDF with these lines of text. Its Chinese font is not embedded: PDF viewers use one of their own. */
export function pdfOf(lines: readonly string[]): string {
  // A line of 100 characters becomes rows of 42, 42 and 16. `match` returns null for an empty
  // line, which the fallback keeps as a blank row.
  const rows = lines.flatMap((line) => line.match(new RegExp(`.{1,${MAX_LINE_LENGTH}}`, 'g')) ?? [''])
  const pages = Array.from({ length: Math.ceil(rows.length / LINES_PER_PAGE) }, (_, page) =>
    rows.slice(page * LINES_PER_PAGE, (page + 1) * LINES_PER_PAGE),
  )
  // Objects 1 to 5 are the fixed ones below. Each page then takes two, itself and its content: the
  // second page is 8, its content 9.
  const firstPageId = 6
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    `<</Type/Pages/Count ${pages.length}/Kids[${pages.map((_, page) => `${firstPageId + 2 * page} 0 R`).join(' ')}]>>`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[4 0 R]>>',
    `<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/DW 1000/FontDescriptor 5 0 R
/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>>>`,
    `<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]/ItalicAngle 0/Ascent 880
/Descent -120/CapHeight 880/StemV 93>>`,
    ...pages.flatMap((page, index) => {
      const text = page.map((row) => `<${hexOf(row)}>Tj 0 -${LINE_HEIGHT} Td`).join('\n')
      const content = `BT /F 12 Tf 50 790 Td\n${text}\nET`
      return [
        `<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Resources<</Font<</F 3 0 R>>>>/Contents ${firstPageId + 2 * index + 1} 0 R>>`,
        `<</Length ${content.length}>>stream\n${content}\nendstream`,
      ]
    }),
  ]
  let file = '%PDF-1.4\n'
  // The offset must be read before the object is appended.
  const offsets = objects.map((object, index) => {
    const offset = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const size = objects.length + 1
  return `${file}xref\n0 ${size}\n0000000000 65535 f \n${offsets.join('')}trailer<</Size ${size}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}

function hexOf(text: string): string {
  return Array.from({ length: text.length }, (_, index) => text.charCodeAt(index).toString(16).padStart(4, '0')).join(
    '',
  )
}
