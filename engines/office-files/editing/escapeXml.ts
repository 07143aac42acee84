/** Characters that XML can't hold, whatever one writes for them. */
const IMPOSSIBLE = /[[\p{Cc}--[\t\n\r\u007f-\u009f]]\p{Cs}\ufffe\uffff]/gv

const IN_TEXT: Readonly<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  // A reader would make a line break of it.
  "\r": "&#xD;"
}
/** White space other than a blank would be read as one. */
const IN_ATTRIBUTE: Readonly<Record<string, string>> = {
  ...IN_TEXT,
  '"': "&quot;",
  "\n": "&#xA;",
  "\t": "&#x9;"
}

export const withoutImpossible = (text: string): string => text.replaceAll(IMPOSSIBLE, "")

export const escapeText = (text: string): string =>
  withoutImpossible(text).replaceAll(/[&<>\r]/g, (sign) => IN_TEXT[sign]!)

export const escapeAttribute = (text: string): string =>
  withoutImpossible(text).replaceAll(/[&<>"\r\n\t]/g, (sign) => IN_ATTRIBUTE[sign]!)

/** Readers drop white space at the ends of a text that doesn't ask for it. */
export const needsPreservedSpace = (text: string): boolean => /^\s|\s$/.test(text)
