import { skipSection } from "./scanElements.ts"

// Changes the text of a part in place: everything that isn't touched keeps its exact characters.

/** The text from `start` up to `end` becomes `xml`. */
export interface XmlReplacement {
  readonly start: number
  readonly end: number
  readonly xml: string
}

/** An attribute's places in the text of its tag. */
interface AttributeSpan {
  /** Of the white space before its name. */
  readonly leadingStart: number
  readonly nameStart: number
  /** Just past the quote that closes its value. */
  readonly end: number
}

export interface XmlStartTag {
  readonly attributes: ReadonlyMap<string, AttributeSpan>
  /** Of the "/>" or ">". */
  readonly closingStart: number
}

const SPACE = "[ \\t\\r\\n]"
const NAME = String.raw`[^ \t\r\n/><=!?"'&]+`
const CLOSING_TAG = new RegExp(`^</${SPACE}*([^ \\t\\r\\n>]*)(${SPACE}*>)?`)

/** The name of the element that the tag closes. */
export function parseXmlClosingTag(text: string): string {
  const match = CLOSING_TAG.exec(text)
  if (!match) throw new Error("Expected an XML closing tag.")
  const [whole, name = "", end] = match
  if (!new RegExp(`^${NAME}$`).test(name)) throw new Error("Malformed XML closing tag name.")
  if (end === undefined || whole.length !== text.length) {
    throw new Error("Malformed XML closing tag.")
  }
  return name
}

/** The place just past the tag, comment, CDATA section or instruction that starts here; -1 when it never ends. */
export function findXmlTagEnd(text: string, position = 0): number {
  const section = skipSection(text, position)
  if (section !== undefined) return section
  for (let at = position + 1; at < text.length; at++) {
    const character = text[at]!
    if (character === ">") return at + 1
    if (character === '"' || character === "'") {
      at = text.indexOf(character, at + 1)
      if (at === -1) return -1
    }
  }
  return -1
}

const ESCAPED: Readonly<Record<string, string>> = {
  "&": "&amp;",
  '"': "&quot;",
  "<": "&lt;",
  ">": "&gt;",
  "\t": "&#9;",
  "\n": "&#10;",
  "\r": "&#13;"
}

/** To stand between double quotes. */
export function escapeXmlAttributeValue(value: unknown): string {
  const text = String(value)
  if (/\p{Cs}/u.test(text)) throw new Error("XML attribute values must be well-formed Unicode.")
  return text.replaceAll(/[&"<>\t\n\r]/g, (character) => ESCAPED[character]!)
}

const ATTRIBUTE = new RegExp(`(${SPACE}*)(${NAME})${SPACE}*=${SPACE}*(?:"[^"]*"|'[^']*')`, "y")

function parseXmlStartTag(tag: string): XmlStartTag {
  const opening = new RegExp(`^<${NAME}`).exec(tag)
  const closing = /\/?>$/.exec(tag)
  if (!opening || !closing) throw new Error("Malformed XML start tag.")
  const attributes = new Map<string, AttributeSpan>()
  let at = opening[0].length
  for (;;) {
    ATTRIBUTE.lastIndex = at
    const match = ATTRIBUTE.exec(tag)
    if (!match) break
    const [whole, space = "", name = ""] = match
    attributes.set(name, {
      leadingStart: at,
      nameStart: at + space.length,
      end: at + whole.length
    })
    at += whole.length
  }
  if (!new RegExp(`^${SPACE}*$`).test(tag.slice(at, closing.index))) {
    throw new Error("Malformed XML start tag.")
  }
  return { attributes, closingStart: closing.index }
}

/** Null takes an attribute away. New ones come last. */
export type XmlAttributeEdits = Readonly<Record<string, string | number | null>>

export function setXmlTagAttributes(startTag: string, edits: XmlAttributeEdits): string {
  const { attributes, closingStart } = parseXmlStartTag(startTag)
  const replacements: XmlReplacement[] = []
  let added = ""
  for (const [name, value] of Object.entries(edits)) {
    const span = attributes.get(name)
    if (value === null) {
      if (span) replacements.push({ start: span.leadingStart, end: span.end, xml: "" })
      continue
    }
    const xml = `${name}="${escapeXmlAttributeValue(value)}"`
    if (span) replacements.push({ start: span.nameStart, end: span.end, xml })
    else added += ` ${xml}`
  }
  if (added !== "") {
    const start = startTag.slice(0, closingStart).trimEnd().length
    replacements.push({ start, end: start, xml: added })
  }
  return applyXmlReplacements(startTag, replacements)
}

/** Of several insertions at one place, the last one comes first. */
export function applyXmlReplacements(
  text: string,
  replacements: readonly XmlReplacement[]
): string {
  const pieces: string[] = []
  let limit = text.length
  const fromTheEnd = replacements.toSorted(
    (one, other) => other.start - one.start || other.end - one.end
  )
  for (const { start, end, xml } of fromTheEnd) {
    const isValid = Number.isInteger(start) && Number.isInteger(end) && start >= 0 && end >= start
    if (!isValid || end > limit) {
      throw new Error("XML replacements must be valid and non-overlapping.")
    }
    pieces.push(text.slice(end, limit), xml)
    limit = start
  }
  pieces.push(text.slice(0, limit))
  return pieces.toReversed().join("")
}
