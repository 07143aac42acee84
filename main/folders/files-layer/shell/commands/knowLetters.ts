/** Letters of most languages, as ranges within brackets. */
const OTHER_LETTERS =
  "\u00aa\u00b5\u00ba\u00c0-\u00d6\u00d8-\u00f6\u00f8-\u02c1\u0370-\u1fff\u2c00-\u2dff\u3040-\ud7ff"
const LETTER = `[:alnum:]_${OTHER_LETTERS}`

const ESCAPES: Readonly<Record<string, string>> = {
  [String.raw`\w`]: `[${LETTER}]`,
  [String.raw`\W`]: `[^${LETTER}]`,
  // The emulator knows the edges of words as one.
  [String.raw`\<`]: String.raw`\b`,
  [String.raw`\>`]: String.raw`\b`
}
/** Within brackets a backslash is a sign like any other. */
const PARTS = /\\[^]|\[\^?\]?(?:\[:[a-z]+:\]|[^\]])*\]/g

/**
 * A pattern for `grep` and `sed` that means the same to the emulator as to real ones. It knows the letters from a to z
 * alone, so "Käse" and "Kuse" could get one name, "K_se".
 */
export function knowLetters(pattern: string): string {
  return pattern.replaceAll(PARTS, (part) =>
    part.startsWith("\\")
      ? (ESCAPES[part] ?? part)
      : part.replaceAll(/\[:al(?:num|pha):\]/g, `$&${OTHER_LETTERS}`)
  )
}
