/** The character that starts at `index`: two code units for a surrogate pair; none at the end. */
export function getCharacterAfter(text: string, index: number): string | undefined {
  const codePoint = text.codePointAt(index)
  return codePoint === undefined ? undefined : String.fromCodePoint(codePoint)
}

/** The character that ends just before `endIndex`; none at the start. */
export function getCharacterBefore(text: string, endIndex: number): string | undefined {
  if (endIndex <= 0) return undefined
  const isPair = isLowSurrogate(text.charCodeAt(endIndex - 1)) && endIndex > 1
  const isWhole = isPair && isHighSurrogate(text.charCodeAt(endIndex - 2))
  return text.slice(endIndex - (isWhole ? 2 : 1), endIndex)
}

export function isHighSurrogate(code: number): boolean {
  return code >= 0xd800 && code <= 0xdbff
}

function isLowSurrogate(code: number): boolean {
  return code >= 0xdc00 && code <= 0xdfff
}

/** How a character beside a run of `*`, `_` or `~` decides what the run may do. */
export type CharacterKind = "whitespace" | "punctuation" | "other"

/** The ends of a text count as white space. */
export function kindOfCharacter(character: string | undefined): CharacterKind {
  if (character === undefined || isWhitespaceCharacter(character)) return "whitespace"
  return isPunctuationCharacter(character) ? "punctuation" : "other"
}

export function isWhitespaceCharacter(character: string): boolean {
  const code = character.charCodeAt(0)
  return code < 128
    ? code === 32 || (code >= 9 && code <= 13)
    : /^[\p{Zs}\u2028\u2029\ufeff]/u.test(character)
}

function isPunctuationCharacter(character: string): boolean {
  const code = character.charCodeAt(0)
  return code < 128 ? isAsciiPunctuation(code) : /^[\p{P}\p{S}]/u.test(character)
}

export function isAsciiPunctuation(code: number): boolean {
  return (
    (code >= 33 && code <= 47) ||
    (code >= 58 && code <= 64) ||
    (code >= 91 && code <= 96) ||
    (code >= 123 && code <= 126)
  )
}

function isAsciiLetter(code: number): boolean {
  return (code >= 97 && code <= 122) || (code >= 65 && code <= 90)
}

function isAsciiDigit(code: number): boolean {
  return code >= 48 && code <= 57
}

export function isAsciiAlphanumeric(code: number): boolean {
  return isAsciiLetter(code) || isAsciiDigit(code)
}
