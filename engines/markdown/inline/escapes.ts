import { isAsciiPunctuation } from "./characters.ts"
import { NAMED_CHARACTER_REFERENCES } from "./namedCharacterReferences.ts"

const characterReference = /&(?:#(\d{1,7})|#[xX]([\da-fA-F]{1,6})|([a-zA-Z][a-zA-Z\d]{1,31}));/y

/** What the text of a title, an address or a fence's info stands for. */
export function decodeText(value: string): string {
  if (!value.includes("\\") && !value.includes("&")) return value
  let decoded = ""
  let end = 0
  for (let index = 0; index < value.length; index++) {
    const code = value.charCodeAt(index)
    if (code === 92 && isAsciiPunctuation(value.charCodeAt(index + 1))) {
      decoded += value.slice(end, index)
      end = ++index
    } else if (code === 38) {
      const reference = readCharacterReference(value, index)
      if (!reference) continue
      decoded += value.slice(end, index) + reference.text
      end = reference.endIndex
      index = end - 1
    }
  }
  return decoded + value.slice(end)
}

/** The character reference at `index`, or none. */
export function readCharacterReference(
  value: string,
  index: number
): { text: string; endIndex: number } | null {
  characterReference.lastIndex = index
  const match = characterReference.exec(value)
  if (!match) return null
  const [source, decimal, hexadecimal, name] = match
  const text = name
    ? NAMED_CHARACTER_REFERENCES.get(name)
    : textOfCodePoint(decimal ? Number(decimal) : Number.parseInt(hexadecimal ?? "", 16))
  return text === undefined ? null : { text, endIndex: index + source.length }
}

/** More text could still complete a character reference at `index`. */
export function mayBecomeCharacterReference(value: string, index: number): boolean {
  return /^&(?:#(?:\d{0,7}|[xX][\da-fA-F]{0,6})|[a-zA-Z][a-zA-Z\d]{0,31})?$/.test(
    value.slice(index, index + 34)
  )
}

function textOfCodePoint(codePoint: number): string {
  const isCharacter =
    codePoint > 0 && codePoint <= 0x10ffff && !(codePoint >= 0xd800 && codePoint <= 0xdfff)
  return isCharacter ? String.fromCodePoint(codePoint) : "\ufffd"
}

/** The address that a link or image carries for a destination: encoded once, never twice. */
export function normalizeLinkDestination(value: string): string {
  if (/^[\w\-.!~*'();/?:@&=+$,#]*$/.test(value)) return value
  return encodeURI(value.replace(/\p{Surrogate}/gu, "\ufffd")).replace(/%25(?=[\da-fA-F]{2})/g, "%")
}
