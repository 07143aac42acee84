import { BareObject } from "./BareObject.ts"
import { decodeKnownReferences } from "./decodeKnownReferences.ts"
import type { XmlAttributes } from "./XmlElement.ts"

export interface XmlHandler {
  open(name: string, attributes: XmlAttributes | undefined): void
  addText(text: string): void
  close(): void
  /** One that opens and closes in one tag. */
  addEmpty(name: string, attributes: XmlAttributes | undefined): void
}

const TAB = 9
const LINE_FEED = 10
const SPACE = 32
const QUOTE = 34
const AMPERSAND = 38
const APOSTROPHE = 39
const SLASH = 47
const LESS = 60
const EQUALS = 61
const GREATER = 62
/** Whoever looks for a child or attribute walks past all others, and a real element has some ten. */
export const MAX_ATTRIBUTES = 1000
/** From here on the last two codes, which XML forbids. */
const NO_CHARACTER = 0xfffe

/**
 * Reads XML as nearly all parts of a deck have it: elements, attributes and texts, in a third of the time that a
 * whole parser takes. At anything else, be it a comment or a fault, it answers false: then a whole parser must
 * judge the text from its beginning.
 */
export function scanXml(text: string, handler: XmlHandler): boolean {
  const open: string[] = []
  let at = START.exec(text)![0].length
  if (text.includes("\r", at)) return scanXml(text.replaceAll(/\r\n?/g, "\n"), handler)
  while (at < text.length) {
    let start = at
    let char = text.charCodeAt(at)
    let hasReferences = false
    if (char !== LESS) {
      for (; char !== LESS; char = text.charCodeAt(++at)) {
        if (char === AMPERSAND) hasReferences = true
        // Not a number: the text ends within the element.
        else if (!(char >= SPACE || char === LINE_FEED || char === TAB) || char >= NO_CHARACTER)
          return false
        else if (char === GREATER && text.startsWith("]]", at - 2)) return false
      }
      const content = text.slice(start, at)
      const decoded = hasReferences ? decodeKnownReferences(content) : content
      if (decoded === undefined || open.length === 0) return false
      handler.addText(decoded)
      continue
    }

    if (text.charCodeAt(at + 1) === SLASH) {
      const name = open.pop()
      if (name === undefined || !text.startsWith(name, at + 2)) return false
      at += 2 + name.length
      if (text.charCodeAt(at++) !== GREATER) return false
      handler.close()
      if (open.length === 0) return END.test(text.slice(at))
      continue
    }

    start = ++at
    char = text.charCodeAt(at)
    let hash = 0
    while (char > SPACE && char !== SLASH && char !== GREATER) {
      hash = (31 * hash + char) | 0
      char = text.charCodeAt(++at)
    }
    const element = nameOf(text, start, at, hash)
    if (!element) return false
    let attributes: Record<`@_${string}`, string> | undefined
    let attributeCount = 0
    while (char !== GREATER && char !== SLASH) {
      // An attribute, set off by white space; after the last one there may be some, too.
      if (char !== SPACE && char !== LINE_FEED && char !== TAB) return false
      while (char === SPACE || char === LINE_FEED || char === TAB) char = text.charCodeAt(++at)
      if (char === GREATER || char === SLASH) break
      start = at
      hash = 0
      while (char > SPACE && char !== EQUALS && char !== GREATER) {
        hash = (31 * hash + char) | 0
        char = text.charCodeAt(++at)
      }
      const attribute = nameOf(text, start, at, hash)
      const quote = text.charCodeAt(at + 1)
      if (!attribute || char !== EQUALS || (quote !== QUOTE && quote !== APOSTROPHE)) return false
      start = at += 2
      hasReferences = false
      for (char = text.charCodeAt(at); char !== quote; char = text.charCodeAt(++at)) {
        if (char === AMPERSAND) hasReferences = true
        else if (!(char >= SPACE) || char === LESS || char >= NO_CHARACTER) return false
      }
      const content = text.slice(start, at)
      const value = hasReferences ? decodeKnownReferences(content) : content
      attributes ??= new BareObject<string>()
      if (value === undefined || attributes[attribute.key] !== undefined) return false
      if (++attributeCount > MAX_ATTRIBUTES) return false
      attributes[attribute.key] = value
      char = text.charCodeAt(++at)
    }
    if (char === GREATER) {
      handler.open(element.name, attributes)
      open.push(element.name)
    } else {
      if (text.charCodeAt(++at) !== GREATER) return false
      handler.addEmpty(element.name, attributes)
      if (open.length === 0) return END.test(text.slice(at + 1))
    }
    at++
  }
  return false
}

const START =
  /^\ufeff?(?:<\?xml version=(["'])1\.0\1(?: encoding=(["'])[A-Za-z][\w.-]*\2)?(?: standalone=(["'])(?:yes|no)\3)? ?\?>)?[ \t\r\n]*/
const END = /^[ \t\r\n]*$/

interface XmlName {
  readonly name: string
  /** Under which an attribute of that name stands. */
  readonly key: `@_${string}`
}

/**
 * The name between two places. Decks have some hundred names, each thousands of times, so they are known by the
 * hash of their letters: cutting each out of the text would cost more than all else that happens to it.
 */
function nameOf(text: string, start: number, end: number, hash: number): XmlName | undefined {
  const known = names.get(hash)
  if (known?.name.length === end - start && text.startsWith(known.name, start)) return known
  const key = `@_${text.slice(start, end)}` as const
  // Cut out of the key: a piece of the text would keep the whole text in memory.
  const name = key.slice(2)
  if (!/^[A-Za-z_][\w:.-]*$/.test(name)) return undefined
  if (names.size >= MOST_NAMES) names.clear()
  const found: XmlName = { name, key }
  names.set(hash, found)
  return found
}

/** A file may bring any number of its own. */
const MOST_NAMES = 1000
const names = new Map<number, XmlName>()
