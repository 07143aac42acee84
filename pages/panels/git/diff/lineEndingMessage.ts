/**
 * Keys are looked up by the kinds of line end found: "a\r\nb\n" holds two, so the second match
 * already gives diff_endings_mixed.
 */
const messages = {
  "\r\n": "diff_endings_crlf",
  "\r": "diff_endings_cr",
  "\n": "diff_endings_lf"
} as const

/** Says how the lines of a text end. */
export function lineEndingMessage(text: string) {
  const kinds = new Set<keyof typeof messages>()
  for (const [ending] of text.matchAll(/\r\n|\r|\n/g)) {
    kinds.add(ending as keyof typeof messages)
    if (kinds.size > 1) return "diff_endings_mixed"
  }
  const [kind] = kinds
  return kind ? messages[kind] : "diff_endings_none"
}
