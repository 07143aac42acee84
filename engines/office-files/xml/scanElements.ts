import { localName } from "./readXml.ts"

/** An element by its places in the text, so that a change can leave all other bytes as they are. */
export interface ScannedElement {
  /** As written, with its prefix. */
  readonly name: string
  readonly local: string
  /** Of its "<". */
  readonly start: number
  /** Of the ">" that ends its start tag. */
  readonly startTagEnd: number
  /** Just past the element. */
  end: number
  readonly children: ScannedElement[]
}

/** Gives the elements as far as the text is well-formed; the parser complains about the rest. */
export function scanElements(text: string): ScannedElement[] {
  const roots: ScannedElement[] = []
  const open: ScannedElement[] = []
  let offset = text.indexOf("<")
  while (offset !== -1) {
    let next = skipSection(text, offset)
    if (next === undefined) {
      const tagEnd = findStartTagEnd(text, offset)
      if (tagEnd === -1) break
      next = tagEnd + 1
      if (text[offset + 1] === "/") {
        const closed = open.pop()
        if (closed) closed.end = next
      } else {
        const name = /^[^\s/>]*/.exec(text.slice(offset + 1, tagEnd))![0]
        const element = {
          name,
          local: localName(name),
          start: offset,
          startTagEnd: tagEnd,
          end: next,
          children: []
        }
        const siblings = open.at(-1)?.children ?? roots
        siblings.push(element)
        if (text[tagEnd - 1] !== "/") open.push(element)
      }
    } else if (next === -1) break
    offset = text.indexOf("<", next)
  }
  return roots
}

const SECTIONS = [
  ["<!--", "-->"],
  ["<![CDATA[", "]]>"],
  ["<?", "?>"],
  ["<!", ">"]
] as const

/**
 * The place just past a comment, a CDATA section, an instruction or a declaration that starts here; -1 when
 * it isn't closed, and nothing when none starts here.
 */
export function skipSection(text: string, offset: number): number | undefined {
  const section = SECTIONS.find(([start]) => text.startsWith(start, offset))
  if (!section) return undefined
  const [start, end] = section
  const found = text.indexOf(end, offset + start.length)
  return found === -1 ? -1 : found + end.length
}

/** The place of the ">" that ends the tag, or -1. A ">" inside quotes doesn't end it. */
export function findStartTagEnd(text: string, offset: number): number {
  for (let place = offset; place < text.length; place++) {
    const character = text[place]!
    if (character === ">") return place
    if (character === '"' || character === "'") {
      place = text.indexOf(character, place + 1)
      if (place === -1) return -1
    }
  }
  return -1
}
