import type { Link } from "../MarkdownNode.ts"
import { getCharacterBefore, isAsciiAlphanumeric } from "./characters.ts"
import { normalizeLinkDestination } from "./escapes.ts"
import { createText } from "./PhrasingBuilder.ts"

export interface LiteralAutolink {
  readonly startIndex: number
  readonly nextIndex: number
  readonly node: Link
}

/**
 * Looks for a bare address around one of the characters that each of them holds: ":", "@" or the "."
 * of "www.". Plain words then cost nothing. `from` is where the plain text around it begins, `end` the next
 * character that no address holds.
 */
export function parseAutolinkLiteral(
  text: string,
  index: number,
  from: number,
  end: number
): LiteralAutolink | null {
  const startIndex = findLiteralAutolinkStart(text, index, from)
  if (startIndex === null) return null
  if (text.charAt(index) === "@") return parseEmail(text, startIndex, startIndex, "mailto:")
  const scheme = text.slice(startIndex, index)
  if (scheme === "www") return parseWwwAddress(text.slice(startIndex, end), startIndex)
  if (scheme === "mailto") return parseEmail(text, startIndex, index + 1, "")
  if (scheme === "xmpp") return parseXmppUri(text, startIndex, index + 1, end)
  if (!text.startsWith("://", index)) return null
  const address = trimLiteralAutolinkSuffix(text.slice(startIndex, end))
  return address.length > scheme.length + 3 ? createAutolink(startIndex, address, "") : null
}

/** Where an address with this ":", "@" or "." would begin, or none. */
export function findLiteralAutolinkStart(text: string, index: number, from: number): number | null {
  if (text.charAt(index) === "@") return findLocalPartStart(text, index, from)
  const isPoint = text.charAt(index) === "."
  const scheme = isPoint ? "www" : schemes.find((scheme) => text.endsWith(scheme, index))
  if (!scheme || !text.endsWith(scheme, index)) return null
  const startIndex = index - scheme.length
  return startIndex >= from && hasLiteralAutolinkBoundaryBefore(text, startIndex)
    ? startIndex
    : null
}

const schemes = ["https", "http", "ftp", "mailto", "xmpp"]

/** Longer than a local part may be: it bounds how far back an "@" has to look. */
export const LONGEST_LOCAL_PART = 64

function findLocalPartStart(text: string, atIndex: number, from: number): number | null {
  let startIndex: number | null = null
  const earliest = Math.max(from, atIndex - LONGEST_LOCAL_PART)
  for (let index = atIndex - 1; index >= earliest; index--) {
    if (!isEmailLocalPartCharacter(text.charAt(index))) break
    const canStart = isAsciiAlphanumeric(text.charCodeAt(index))
    if (canStart && hasLiteralAutolinkBoundaryBefore(text, index)) startIndex = index
  }
  return startIndex
}

/**
 * An address begins a word: nothing that could belong to it stands before it. Scripts without capitals, such
 * as Chinese, put no space between their words and an address.
 */
function hasLiteralAutolinkBoundaryBefore(text: string, index: number): boolean {
  const before = getCharacterBefore(text, index)
  if (before === undefined) return true
  return before > "\x7f"
    ? !/[\p{Cased_Letter}\p{Script=Inherited}]/u.test(before)
    : /[\s*_~([{<>"'|,;:!]/.test(before)
}

/** What ends a bare address: white space, brackets, and the punctuation of texts without spaces. */
export const literalAutolinkTerminator =
  /[\s\p{Cc}<[\]、。〈〉《》「」『』【】〔〕〖〗！（），．：；？［］｛｝“”]/u

/** The end of what an address that starts at `startIndex` can hold. */
export function findLiteralAutolinkEnd(text: string, startIndex: number): number {
  for (let index = startIndex; index < text.length; index++) {
    const code = text.charCodeAt(index)
    const isEnd =
      code < 128
        ? code <= 32 || code === 60 || code === 91 || code === 93
        : literalAutolinkTerminator.test(text.charAt(index))
    if (isEnd) return index
  }
  return text.length
}

/** Leaves out what belongs to the sentence around an address. */
export function trimLiteralAutolinkSuffix(value: string): string {
  let unopened = 0
  for (let index = 0; index < value.length; index++) {
    const code = value.charCodeAt(index)
    if (code === 41) unopened++
    else if (code === 40) unopened--
  }
  let end = value.length
  for (;;) {
    const last = value.charAt(end - 1)
    if (last === ")" && unopened > 0) {
      unopened--
      end--
    } else if (last === ";") {
      const reference = /&[a-zA-Z\d]+;$/.exec(value.slice(Math.max(0, end - 34), end))
      end -= reference ? reference[0].length : 1
    } else if (last !== "" && "?!.,:*_~'\"".includes(last)) {
      end--
    } else return value.slice(0, end)
  }
}

/** Two labels or more after "www.", with "_" in the first one only. */
const wwwHost = /^www\.[^\s./\\"'<>()]+(?:\.[^\s./\\"'<>()_]+)+/i
const LONGEST_HOST = 260

/** Looks at the host first: most of what has none fails there, however long the text is. */
function parseWwwAddress(text: string, startIndex: number): LiteralAutolink | null {
  const host = wwwHost.exec(text.slice(0, LONGEST_HOST))?.[0]
  if (host === undefined) return null
  const isHostOver = /^(?:\/|(?:[?!.,:*_~'");]|&[a-z\d]+;)*$)/i.test(text.slice(host.length))
  if (!isHostOver) return null
  const address = trimLiteralAutolinkSuffix(text)
  const [trimmedHost = ""] = address.split("/", 1)
  if (wwwHost.exec(trimmedHost)?.[0] !== trimmedHost) return null
  return createAutolink(startIndex, address, "http://")
}

const domain = /@[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?(?:\.[a-z\d](?:[a-z\d-]{0,61}[a-z\d])?)+/iy

function parseEmail(
  text: string,
  startIndex: number,
  localPartIndex: number,
  prefix: string
): LiteralAutolink | null {
  const nextIndex = findEmailEnd(text, localPartIndex)
  if (nextIndex === null) return null
  if (prefix !== "" && /[-_]/.test(text.charAt(nextIndex))) return null
  return createAutolink(startIndex, text.slice(startIndex, nextIndex), prefix)
}

/** In the address's resource, "/" ends the link only before another address. */
function parseXmppUri(
  text: string,
  startIndex: number,
  localPartIndex: number,
  end: number
): LiteralAutolink | null {
  const emailEnd = findEmailEnd(text, localPartIndex)
  if (emailEnd === null) return null
  const next = /\/(?:mailto|xmpp):/.exec(text.slice(emailEnd, end))
  const address = text.slice(startIndex, next ? emailEnd + next.index : end)
  return createAutolink(startIndex, trimLiteralAutolinkSuffix(address), "")
}

function findEmailEnd(text: string, localPartIndex: number): number | null {
  let atIndex = localPartIndex
  while (isEmailLocalPartCharacter(text.charAt(atIndex))) atIndex++
  if (atIndex === localPartIndex) return null
  domain.lastIndex = atIndex
  return domain.test(text) ? domain.lastIndex : null
}

function isEmailLocalPartCharacter(character: string): boolean {
  return /^[\w.!#$%&'*+/=?^`{|}~-]$/.test(character)
}

function createAutolink(startIndex: number, address: string, prefix: string): LiteralAutolink {
  const url = normalizeLinkDestination(prefix + address)
  const node: Link = { type: "link", url, children: [createText(address)] }
  return { startIndex, nextIndex: startIndex + address.length, node }
}
