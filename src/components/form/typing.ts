/** What a field accepts from the keyboard or the clipboard. */
export interface TypingRule {
  /** Removes characters that are never allowed, and normalises others, such as full-width digits. */
  clean(typed: string): string
  fits(text: string): boolean
  /** Turns the text of the field into the value for the form. */
  read(text: string): string
}

/**
 * Accepts up to `maxLength` digits. Also finds them in "138 0000 0001", and in "+86 138…" from the phone's contacts.
 */
export function digitsRule(maxLength: number): TypingRule {
  return {
    clean: (typed) =>
      typed
        .normalize('NFKC')
        .replace(/^\s*\+86/, '')
        .replace(/\D/g, ''),
    fits: (text) => text.length <= maxLength,
    read: (text) => text,
  }
}

/** For the 18 characters of a company's credit code or a person's identity number. Removes blanks from pasted text. */
export const CODE_RULE: TypingRule = {
  clean: (typed) => typed.replace(/\s/g, ''),
  fits: (text) => text.length <= 18,
  read: (text) => text,
}

/**
 * Accepts a number with up to `decimals` decimals, in up to `maxLength` characters. Chinese keyboards produce "。" and
 * full-width digits, so these count as a point and digits.
 *
 * Where no decimals are allowed, a typed point still stays until the field loses the focus. If it was removed at once,
 * typing "3.5" would give 35. A comma stays as well, until it is clear whether it separates thousands or decimals.
 */
export function numberRule(decimals: number, maxLength: number): TypingRule {
  const pattern = new RegExp(`^\\d*(\\.\\d{0,${decimals}})?$`)
  return {
    clean: (typed) =>
      withoutThousands(
        typed
          .normalize('NFKC')
          .replaceAll('。', '.')
          .replaceAll('、', ',')
          .replace(/[^\d.,]/g, ''),
      ),
    fits: (text) => text.length <= maxLength && (pattern.test(text.replace(',', '.')) || /^\d+,\d\d?$/.test(text)),
    read(text) {
      const number = withoutThousands(text).replace(',', '.')
      if (text.includes(',') && !pattern.test(number)) return '' // decimals where none are allowed, such as "3,5" boxes
      return number
        .replace(/\.$/, '')
        .replace(/^0+(?=\d)/, '')
        .replace(/^\./, '0.')
    },
  }
}

/** Makes a number rule accept negative numbers, too. */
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

/**
 * Removes commas that separate thousands: "1,234" is 1234. In "3,5" and "0,500" the comma stands for a decimal point.
 */
function withoutThousands(text: string): string {
  return text.replace(/^(0*),/, '$1.').replace(/,(?=\d{3}(?!\d))/g, '')
}

/**
 * The new text of a field after the user has typed, pasted or deleted something. What the rule doesn't allow is removed
 * at the cursor, not at the end: an extra digit must not push out the last one of a phone number.
 */
export function applyTyping(
  typed: string,
  { clean, fits }: TypingRule,
  { cursor = typed.length, deletes = false } = {},
): { text: string; cursor: number } {
  let before = clean(typed.slice(0, cursor))
  const after = clean(typed.slice(cursor))
  while (before && !deletes && !fits(before + after)) before = before.slice(0, -1)
  return { text: before + after, cursor: before.length }
}
