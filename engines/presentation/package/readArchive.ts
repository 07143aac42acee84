import { unzipSync, type UnzipFileInfo } from "fflate"
import { EntryMap } from "./EntryMap.ts"
import { PptxReadError, PptxXmlLimitError } from "./PptxReadError.ts"

const MEGABYTE = 1_000_000
const MAX_ENTRIES = 100_000

/**
 * What a packed byte may become, beside what any archive may hold. Real decks have some 5 bytes of XML and a
 * tenth of an element for each packed byte, decks made by a program up to ten times that. A packed megabyte
 * of nothing would fill the memory.
 */
const LIMITS = {
  elements: { free: 400_000, perPackedByte: 0.5 },
  /** Also in charts, diagrams and the like, which are parsed only for the slides that show them. */
  markup: { free: 1_000_000, perPackedByte: 1 },
  xmlBytes: { free: 16 * MEGABYTE, perPackedByte: 30 },
  bytes: { free: 50 * MEGABYTE, perPackedByte: 50 }
}

export function readArchive(bytes: Uint8Array, maxXmlBytes = Infinity): EntryMap {
  try {
    checkSizes(bytes, maxXmlBytes)
    const entries = new EntryMap(limitFor(bytes, LIMITS.elements))
    const files = unzipSync(bytes, { filter: ({ name }) => !name.endsWith("/") })
    checkMarkup(Object.values(files), limitFor(bytes, LIMITS.markup))
    for (const [name, content] of Object.entries(files))
      entries.set(name.replace(/^\//, ""), content)
    return entries
  } catch (cause) {
    if (cause instanceof PptxReadError || cause instanceof PptxXmlLimitError) throw cause
    throw new PptxReadError("The file is no archive that can be read.", { cause })
  }
}

/** Before anything is unpacked. An entry that says less than it holds is cut short later. */
function checkSizes(bytes: Uint8Array, maxXmlBytes: number): void {
  const xmlLimit = Math.min(maxXmlBytes, limitFor(bytes, LIMITS.xmlBytes))
  const byteLimit = limitFor(bytes, LIMITS.bytes)
  let entryCount = 0
  let xmlBytes = 0
  let allBytes = 0
  const filter = ({ name, size, originalSize }: UnzipFileInfo): boolean => {
    const unpackedSize = Math.max(size, originalSize)
    entryCount++
    allBytes += unpackedSize
    if (/\.(xml|rels)$/i.test(name)) xmlBytes += unpackedSize
    if (xmlBytes > xmlLimit) throw new PptxXmlLimitError()
    if (allBytes > byteLimit || entryCount > MAX_ENTRIES)
      throw new PptxReadError("The archive unpacks to far more than its size explains.")
    return false
  }
  unzipSync(bytes, { filter })
}

const LESS = 60
const AMPERSAND = 38
const SLASH = 47
/** "<a/>" and "&lt;" */
const SHORTEST_MARK = 4

/** Counts elements and references, which take a reader's time. A part may have any name, so all parts count. */
function checkMarkup(parts: readonly Uint8Array[], limit: number): void {
  const byteCount = parts.reduce((sum, { length }) => sum + length, 0)
  if (byteCount < limit * SHORTEST_MARK) return
  let count = 0
  for (const part of parts)
    for (const mark of [LESS, AMPERSAND])
      for (let at = part.indexOf(mark); at !== -1; at = part.indexOf(mark, at + 1))
        if (part[at + 1] !== SLASH && ++count > limit) throw new PptxXmlLimitError()
}

const limitFor = (
  { length }: Uint8Array,
  { free, perPackedByte }: { readonly free: number; readonly perPackedByte: number }
): number => free + perPackedByte * length
