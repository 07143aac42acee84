import type { XmlAttributes } from "./XmlElement.ts"

export interface XmlHandler {
  open(name: string, attributes: XmlAttributes | undefined): void
  text(text: string): void
  close(): void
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
const BRACKET = 93

/**
 * Reads XML as nearly all parts of a deck have it: elements, attributes and texts, in a third of the time that a
 * whole parser takes. At anything else, be it a comment or a fault, it gives up and answers false; that parser
 * must then judge the text from its beginning.
 */
export function scanXml(text: string, handler: XmlHandler): boolean {
  const open: string[] = []
  let at = DECLARATION.exec(text)?.[0].length ?? 0
  while (at < text.length) {
    if (text.charCodeAt(at) !== LESS) {
      const start = at
      const isPlain = skipText()
      // Between the root and the file's end there is only white space.
      const content = text.slice(start, at)
      const decoded = isPlain ? content : decode(content)
      if (decoded === undefined || (open.length === 0 && decoded.trim() !== "")) return false
      if (open.length > 0) handler.text(decoded)
    } else if (text.charCodeAt(at + 1) === SLASH) {
      const name = open.pop()
      if (name === undefined || !text.startsWith(name, at + 2)) return false
      at = skipSpace(at + 2 + name.length)
      if (text.charCodeAt(at++) !== GREATER) return false
      handler.close()
      if (open.length === 0) return text.slice(at).trim() === ""
    } else if (!readStartTag()) return false
  }
  return false
