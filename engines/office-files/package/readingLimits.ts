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

const counted = new WeakMap<RawPart, number>()

/** Whether a package could be read again from a file of that size. */
export function isReadablePackage({ rawParts = [] }: PackageGraph, packedSize: number): boolean {
  const limits = Object.fromEntries(
    Object.entries(READING_LIMITS).map(([name, limit]) => [name, limitFor(packedSize, limit)])
  ) as { readonly [Name in keyof typeof READING_LIMITS]: number }
  const parts = rawParts.filter((part) => part.kind === "binary")
  const xml = parts.filter(({ partPath }) => /\.xml$/i.test(partPath))
  const sizeOf = (some: typeof parts) => some.reduce((sum, { bytes }) => sum + bytes.length, 0)
  const xmlBytes = sizeOf(xml)
  if (xmlBytes > limits.xmlBytes || sizeOf(parts) > limits.bytes) return false
  if (xmlBytes < limits.elements * SHORTEST_MARK) return true
  let markup = 0
  let elements = 0
  for (const part of xml) {
    let count = counted.get(part)
    if (count === undefined) counted.set(part, (count = countMarkup(part.bytes)))
    markup += count
    if (READ_AT_ONCE.test(part.contentType)) elements += count
  }
  return markup <= limits.markup && elements <= limits.elements
}
