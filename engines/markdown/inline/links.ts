import { isAsciiPunctuation } from "./characters.ts"
import { decodeText, normalizeLinkDestination } from "./escapes.ts"
import type { MissingClosers } from "./MissingClosers.ts"
import { type Undecided, AwaitedCharacter, isUndecided, UNDECIDED } from "./undecided.ts"

export interface LinkDestination {
  readonly url: string
  readonly title: string | null
  readonly nextIndex: number
}

/** The "(address "title")" that makes a link of the brackets before it. */
export function parseLinkResource(
  text: string,
  startIndex: number,
  missing: MissingClosers
): LinkDestination | Undecided | null {
  const addressIndex = skipLinkSpace(text, startIndex + 1)
  const opener = text.charAt(addressIndex)
  if (opener === ")") return { url: "", title: null, nextIndex: addressIndex + 1 }
  const address = parseLinkAddress(text, addressIndex)
  if (address === null || isUndecided(address)) return address
  const { url } = address
  let index = skipLinkSpace(text, address.nextIndex)
  if (index === text.length) {
    const isAddressOpen = index === address.nextIndex && opener !== "" && opener !== "<"
    return isAddressOpen ? new AwaitedCharacter(addressEnd, text) : wordStart
  }
  if (text.charAt(index) === ")") return { url, title: null, nextIndex: index + 1 }
  const titleCloser = getTitleCloser(text, index)
  if (titleCloser === null || index === address.nextIndex) return null
  const title = parseLinkTitle(text, index, missing)
  if (title === null) return new AwaitedCharacter(new RegExp(`[${titleCloser}]`), text)
  index = skipLinkSpace(text, title.nextIndex)
  if (index === text.length) return wordStart
  return text.charAt(index) === ")" ? { url, title: title.value, nextIndex: index + 1 } : null
}

const wordStart = /[^ \t\n]/
const addressEnd = /[\0- \x7f()]/

/** An address may open so many parentheses, so that a missing closer costs little. */
const MAX_ADDRESS_PARENTHESES = 32

/** An address without white space, or any one between "<" and ">". */
export function parseLinkAddress(
  text: string,
  startIndex: number
): { url: string; nextIndex: number } | Undecided | null {
  const isEnclosed = text.charAt(startIndex) === "<"
  const from = isEnclosed ? startIndex + 1 : startIndex
  let opened = 0
  let depth = 0
  let index = from
  for (; index < text.length; index++) {
    const code = text.charCodeAt(index)
    if (code === 92 && isAsciiPunctuation(text.charCodeAt(index + 1))) {
      index++
    } else if (isEnclosed) {
      if (code === 62) break
      if (code === 60 || code === 10) return null
    } else if (code <= 32 || code === 127) {
      break
    } else if (code === 40) {
      depth++
      if (++opened > MAX_ADDRESS_PARENTHESES) return null
    } else if (code === 41 && --depth < 0) {
      break
    }
  }
  if (index >= text.length && (isEnclosed || depth > 0)) {
    return new AwaitedCharacter(isEnclosed ? /[<>\n]/ : addressEnd, text)
  }
  if (depth > 0) return null
  const url = normalizeLinkDestination(decodeText(text.slice(from, index)))
  return { url, nextIndex: isEnclosed ? index + 1 : index }
}

export function getTitleCloser(text: string, startIndex: number): string | null {
  const opener = text.charAt(startIndex)
  if (opener === "(") return ")"
  return opener === '"' || opener === "'" ? opener : null
}

/** The title that opens at `startIndex`; none without its closer. */
export function parseLinkTitle(
  text: string,
  startIndex: number,
  missing: MissingClosers
): { value: string; nextIndex: number } | null {
  const closer = getTitleCloser(text, startIndex)
  if (closer === null || missing.has(closer, startIndex)) return null
  for (let index = startIndex + 1; index < text.length; index++) {
    const character = text.charAt(index)
    if (character === "\\") index++
    else if (character === closer) {
      return { value: decodeText(text.slice(startIndex + 1, index)), nextIndex: index + 1 }
    }
  }
  missing.add(closer, startIndex)
  return null
}

const LONGEST_LABEL = 1000

/** The "[label]" at `startIndex`; none when it holds a bracket or is too long. */
export function parseReferenceLabelToken(
  text: string,
  startIndex: number
): { label: string; nextIndex: number } | Undecided | null {
  if (text.charAt(startIndex) !== "[") return null
  let index = startIndex + 1
  for (let count = 0; count <= LONGEST_LABEL; count++) {
    const character = text.charAt(index)
    if (character === "]") {
      return { label: text.slice(startIndex + 1, index), nextIndex: index + 1 }
    }
    if (character === "") return UNDECIDED
    if (character === "[") return null
    index += character === "\\" ? 2 : 1
  }
  return null
}

/** White space between the parts of a link: blank lines never get here. */
export function skipLinkSpace(text: string, startIndex: number): number {
  let index = startIndex
  while (/[ \t\n]/.test(text.charAt(index))) index++
  return index
}

/** Labels match without regard to case and to the width of their white space. */
export function normalizeReferenceLabel(label: string): string {
  return label
    .replace(/[ \t\n]+/g, " ")
    .replace(/^ | $/g, "")
    .toLowerCase()
    .toUpperCase()
}
