import { unzipSync, type UnzipFileInfo } from "fflate"
import { type ParseXmlOptions, XmlSizeError } from "../xml/parseXml.ts"
import { EntryMap } from "./EntryMap.ts"
import { PackageError } from "./PackageError.ts"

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

export interface ReadArchiveOptions {
  /** Of all XML parts together, unpacked. */
  readonly maxXmlBytes?: number
  /** How its parts are to be parsed. */
  readonly xml?: Omit<ParseXmlOptions, "maxElements">
}

/** Throws a `PackageError` for a damaged archive, and an `XmlSizeError` for one with too much XML. */
export function readArchive(
  bytes: Uint8Array,
  { maxXmlBytes = Infinity, xml }: ReadArchiveOptions = {}
): EntryMap {
  try {
    const entries = new EntryMap({ ...xml, maxElements: limitFor(bytes, LIMITS.elements) })
    const files = unzipSync(bytes, { filter: createSizeCheck(bytes, maxXmlBytes) })
    checkMarkup(Object.values(files), limitFor(bytes, LIMITS.markup))
    for (const name in files) entries.set(name.startsWith("/") ? name.slice(1) : name, files[name]!)
    return entries
  } catch (cause) {
    if (cause instanceof PackageError || cause instanceof XmlSizeError) throw cause
    throw new PackageError("The file is no archive that can be read.", { cause })
  }
}

/** Asked before each entry is unpacked. One that says less than it holds is cut short. */
function createSizeCheck(bytes: Uint8Array, maxXmlBytes: number): (file: UnzipFileInfo) => boolean {
  const xmlLimit = Math.min(maxXmlBytes, limitFor(bytes, LIMITS.xmlBytes))
  const byteLimit = limitFor(bytes, LIMITS.bytes)
  let entryCount = 0
  let xmlBytes = 0
  let allBytes = 0
  return ({ name, size, originalSize }) => {
    const unpackedSize = Math.max(size, originalSize)
    entryCount++
    allBytes += unpackedSize
    if (/\.(xml|rels)$/i.test(name)) xmlBytes += unpackedSize
    if (xmlBytes > xmlLimit) throw new XmlSizeError("The archive holds too much XML.")
    if (allBytes > byteLimit || entryCount > MAX_ENTRIES)
      throw new PackageError("The archive unpacks to far more than its size explains.")
    return !name.endsWith("/")
  }
}

const LESS = 60
const AMPERSAND = 38
const SLASH = 47
/** "<a/>" and "&lt;" */
const SHORTEST_MARK = 4

/** Counts elements and references, which take a reader's time. */
function checkMarkup(files: readonly Uint8Array[], limit: number): void {
  const parts = files.filter(beginsAsXml)
  const byteCount = parts.reduce((sum, { length }) => sum + length, 0)
  if (byteCount < limit * SHORTEST_MARK) return
  let count = 0
  for (const part of parts)
    for (const mark of [LESS, AMPERSAND])
      for (let at = part.indexOf(mark); at !== -1; at = part.indexOf(mark, at + 1))
        if (part[at + 1] !== SLASH && ++count > limit)
          throw new XmlSizeError("The archive holds too much XML.")
}

/** A part may have any name, but a reader gives up on a picture at its first byte. */
function beginsAsXml(part: Uint8Array): boolean {
  let at = 0
  while (BEFORE_MARKUP.has(part[at]!)) at++
  return part[at] === LESS
}

/** White space and byte order marks, in UTF-8 and UTF-16. */
const BEFORE_MARKUP: ReadonlySet<number> = new Set([0, 9, 10, 13, 32, 0xef, 0xbb, 0xbf, 0xfe, 0xff])

const limitFor = (
  { length }: Uint8Array,
  { free, perPackedByte }: { readonly free: number; readonly perPackedByte: number }
): number => free + perPackedByte * length
