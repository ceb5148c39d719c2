/** What a field takes of a keyboard or the clipboard. */
export interface TypingRule {
  /** Leaves out what never belongs there, and reads signs that stand for others. */
  clean(typed: string): string
  fits(text: string): boolean
  /** What the form gets of it. */
  read(text: string): string
}

/** Also out of "138 0000 0001" and the "+86 138…" of the phone's contacts. */
export function digitsRule(most: number): TypingRule {
  return {
    clean: (typed) =>
      typed
        .normalize('NFKC')
        .replace(/^\s*\+86/, '')
        .replace(/\D/g, ''),
    fits: (text) => text.length <= most,
    read: (text) => text,
  }
}

/** The 18 characters by which companies and people are registered, also when they are pasted with blanks. */
export const CODE_RULE: TypingRule = {
  clean: (typed) => typed.replace(/\s/g, ''),
  fits: (text) => text.length <= 18,
  read: (text) => text,
}

/**
 * Chinese keyboards give "。" and full-width digits where a price is meant. The point stays where no decimals are taken,
 * until the field is left: without it "3.5" would become 35. So does a comma, until it is known what it means.
 */
export function numberRule(decimals: number, most: number): TypingRule {
  const form = new RegExp(`^\\d*(\\.\\d{0,${decimals}})?$`)
  return {
    clean: (typed) =>
      withoutThousands(
        typed
          .normalize('NFKC')
          .replaceAll('。', '.')
          .replaceAll('、', ',')
          .replace(/[^\d.,]/g, ''),
      ),
    fits: (text) => text.length <= most && (form.test(text.replace(',', '.')) || /^\d+,\d\d?$/.test(text)),
    read(text) {
      const number = withoutThousands(text).replace(',', '.')
      if (text.includes(',') && !form.test(number)) return '' // no half boxes
      return number
        .replace(/\.$/, '')
        .replace(/^0+(?=\d)/, '')
        .replace(/^\./, '0.')
    },
  }
}

/** The same numbers, and those below zero. */
export function signedRule({ clean, fits, read }: TypingRule): TypingRule {
  const unsigned = (text: string) => text.replace(/^-/, '')
  return {
    clean: (typed) => (/^\s*[-－−–—]/.test(typed) ? '-' : '') + clean(typed),
    fits: (text) => !unsigned(text).includes('-') && fits(unsigned(text)),
    read(text) {
      const number = read(unsigned(text))
      return number && text.startsWith('-') ? `-${number}` : number
    },
  }
}

/** "1,234" is 1234. A comma that parts no thousands is a point: "3,5" and "0,500". */
function withoutThousands(text: string): string {
  return text.replace(/^(0*),/, '$1.').replace(/,(?=\d{3}(?!\d))/g, '')
}

/**
 * The text of a field that the user has changed just before the cursor. What does not fit is refused there: cutting it
 * off at the end would turn one phone number into another.
 */
export function takeTyped(
  typed: string,
  { clean, fits }: TypingRule,
  { cursor = typed.length, deletes = false } = {},
): { text: string; cursor: number } {
  let before = clean(typed.slice(0, cursor))
  const after = clean(typed.slice(cursor))
  while (before && !deletes && !fits(before + after)) before = before.slice(0, -1)
  return { text: before + after, cursor: before.length }
}
