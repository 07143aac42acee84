import type { PackageGraph, RawPart } from "./PackageGraph.ts"

const MEGABYTE = 1_000_000
export const MAX_ENTRIES = 100_000

/**
 * What a packed byte may become, beside what any archive may hold. Real decks have some 5 bytes of XML and a
 * tenth of an element for each packed byte, decks made by a program up to ten times that. A packed megabyte
 * of nothing would fill the memory.
 */
export const READING_LIMITS = {
  elements: { free: 400_000, perPackedByte: 0.5 },
  /** Also in charts, diagrams and the like, which are parsed only for the slides that show them. */
  markup: { free: 1_000_000, perPackedByte: 1 },
  xmlBytes: { free: 16 * MEGABYTE, perPackedByte: 30 },
  bytes: { free: 50 * MEGABYTE, perPackedByte: 50 }
}

export const limitFor = (
  packedSize: number,
  { free, perPackedByte }: { readonly free: number; readonly perPackedByte: number }
): number => free + perPackedByte * packedSize

export const LESS = 60
const AMPERSAND = 38
const SLASH = 47
/** "<a/>" and "&lt;" */
export const SHORTEST_MARK = 4

/** Elements and references, which take a reader's time. Ends the count above `most`. */
export function countMarkup(part: Uint8Array, most = Infinity): number {
  let count = 0
  for (const mark of [LESS, AMPERSAND]) {
    for (let at = part.indexOf(mark); at !== -1; at = part.indexOf(mark, at + 1)) {
      if (part[at + 1] !== SLASH && ++count > most) return count
    }
  }
  return count
}

/** All that a reader goes through as soon as it opens a file; the rest waits until it is shown. */
const READ_AT_ONCE = /(?:\.main|\.slide|\.slideLayout|\.slideMaster|\.theme)\+xml$/

/** Of each part of XML: all of its markup, and how much of that is read at once. */
const counted = new WeakMap<RawPart, { readonly markup: number; readonly elements: number }>()

/** Whether a package could be read again from a file of that size. */
export function isReadablePackage({ rawParts = [] }: PackageGraph, packedSize: number): boolean {
  const limits = Object.fromEntries(
    Object.entries(READING_LIMITS).map(([name, limit]) => [name, limitFor(packedSize, limit)])
  ) as { readonly [Name in keyof typeof READING_LIMITS]: number }
  let bytes = 0
  let xmlBytes = 0
  for (const part of rawParts) {
    if (part.kind !== "binary") continue
    bytes += part.bytes.length
    if (isXml(part)) xmlBytes += part.bytes.length
  }
  if (xmlBytes > limits.xmlBytes || bytes > limits.bytes) return false
  if (xmlBytes < limits.elements * SHORTEST_MARK) return true
  let markup = 0
  let elements = 0
  for (const part of rawParts) {
    if (part.kind !== "binary" || !isXml(part)) continue
    let count = counted.get(part)
    if (!count) {
      const all = countMarkup(part.bytes)
      count = { markup: all, elements: READ_AT_ONCE.test(part.contentType) ? all : 0 }
      counted.set(part, count)
    }
    markup += count.markup
    elements += count.elements
  }
  return markup <= limits.markup && elements <= limits.elements
}

const isXml = ({ partPath }: RawPart): boolean => partPath.slice(-4).toLowerCase() === ".xml"
