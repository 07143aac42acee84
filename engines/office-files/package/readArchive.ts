import { unzipSync, type UnzipFileInfo } from "fflate"
import { toPartPath } from "../base/toPartPath.ts"
import { type ParseXmlOptions, XmlSizeError } from "../xml/parseXml.ts"
import { EntryMap } from "./EntryMap.ts"
import { PackageError } from "./PackageError.ts"
import {
  countMarkup,
  LESS,
  limitFor,
  MAX_ENTRIES,
  READING_LIMITS,
  SHORTEST_MARK
} from "./readingLimits.ts"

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
    const entries = new EntryMap({
      ...xml,
      maxElements: limitFor(bytes.length, READING_LIMITS.elements)
    })
    const files = unzipSync(bytes, { filter: createSizeCheck(bytes, maxXmlBytes) })
    checkMarkup(Object.values(files), limitFor(bytes.length, READING_LIMITS.markup))
    for (const name in files) entries.set(toPartPath(name), files[name]!)
    return entries
  } catch (cause) {
    if (cause instanceof PackageError || cause instanceof XmlSizeError) throw cause
    throw new PackageError("The file is no archive that can be read.", { cause })
  }
}

/** Asked before each entry is unpacked. One that says less than it holds is cut short. */
function createSizeCheck(bytes: Uint8Array, maxXmlBytes: number): (file: UnzipFileInfo) => boolean {
  const xmlLimit = Math.min(maxXmlBytes, limitFor(bytes.length, READING_LIMITS.xmlBytes))
  const byteLimit = limitFor(bytes.length, READING_LIMITS.bytes)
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

function checkMarkup(files: readonly Uint8Array[], limit: number): void {
  const parts = files.filter(beginsAsXml)
  const byteCount = parts.reduce((sum, { length }) => sum + length, 0)
  if (byteCount < limit * SHORTEST_MARK) return
  let count = 0
  for (const part of parts) {
    count += countMarkup(part, limit - count)
    if (count > limit) throw new XmlSizeError("The archive holds too much XML.")
  }
}

/** A part may have any name, but a reader gives up on a picture at its first byte. */
function beginsAsXml(part: Uint8Array): boolean {
  let at = 0
  while (BEFORE_MARKUP.has(part[at]!)) at++
  return part[at] === LESS
}

/** White space and byte order marks, in UTF-8 and UTF-16. */
const BEFORE_MARKUP: ReadonlySet<number> = new Set([0, 9, 10, 13, 32, 0xef, 0xbb, 0xbf, 0xfe, 0xff])
