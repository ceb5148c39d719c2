/** An identifier of the back end: sent back as it came, compared as text. */
export type Id = string | number
