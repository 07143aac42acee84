/** A piece of a section: text to show as it is, what stands in brackets, or one character of the code. */
export interface FormatPiece {
  readonly kind: "literal" | "bracket" | "code"
  readonly text: string
}

/** What holds in every kind of section: quotes, escapes, brackets, room for signs and filling. */
export function readFormatCode(sectionCode: string): readonly FormatPiece[] {
  const pieces: FormatPiece[] = []
  const pattern = /"([^"]*)"?|\\([^]?)|\[([^\]]*)\]|_[^]?|\*[^]?|[^]/gu
  for (const [whole, quoted, escaped, bracket] of sectionCode.matchAll(pattern)) {
    const literal = quoted ?? escaped
    if (literal !== undefined) pieces.push({ kind: "literal", text: literal })
    else if (bracket !== undefined) pieces.push({ kind: "bracket", text: bracket })
    // As wide as the character behind it.
    else if (whole.startsWith("_")) pieces.push({ kind: "literal", text: " " })
    else if (!whole.startsWith("*")) pieces.push({ kind: "code", text: whole })
  }
  return pieces
}
