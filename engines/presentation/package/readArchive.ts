import { unzipSync, type UnzipFileInfo } from "fflate"
import { decodeXml } from "../xml/decodeXml.ts"
import type { PartPath } from "./PackageGraph.ts"
import { PptxReadError, PptxXmlLimitError } from "./PptxReadError.ts"

/** Parts by their paths, in the order of the archive. */
export class EntryMap extends Map<PartPath, Uint8Array> {
  readonly #texts = new Map<PartPath, string>()

  /** Decoded once, though several steps read a part. */
  textOf(partPath: PartPath): string | undefined {
    const known = this.#texts.get(partPath)
    if (known !== undefined) return known
    const bytes = this.get(partPath)
    if (!bytes) return undefined
    const text = decodeXml(bytes)
    this.#texts.set(partPath, text)
    return text
  }

  override set(partPath: PartPath, bytes: Uint8Array): this {
    this.#texts.delete(partPath)
    return super.set(partPath, bytes)
  }
}

const MEGABYTE = 1_000_000
const MAX_ENTRIES = 100_000

/**
 * What a packed byte may become. Real XML packs to a tenth or a thirtieth, but a packed megabyte of nothing
 * would fill the memory. Small archives may be packed better.
 */
const LIMITS = {
  xml: { free: 16 * MEGABYTE, perPackedByte: 30 },
  all: { free: 50 * MEGABYTE, perPackedByte: 50 }
}

export function readArchive(bytes: Uint8Array, maxXmlBytes = Infinity): EntryMap {
  try {
    checkSizes(bytes, maxXmlBytes)
    const entries = new EntryMap()
    const files = unzipSync(bytes, { filter: ({ name }) => !name.endsWith("/") })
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
  const xmlLimit = Math.min(maxXmlBytes, limitFor(bytes, LIMITS.xml))
  const byteLimit = limitFor(bytes, LIMITS.all)
  let entryCount = 0
  let xmlBytes = 0
  let allBytes = 0
  const filter = ({ name, size, originalSize }: UnzipFileInfo): boolean => {
    const unpackedSize = Math.max(size, originalSize)
    entryCount++
    allBytes += unpackedSize
    if (/\.(xml|rels)$/i.test(name)) xmlBytes += unpackedSize
    if (xmlBytes > xmlLimit) throw new PptxXmlLimitError(xmlLimit)
    if (allBytes > byteLimit || entryCount > MAX_ENTRIES)
      throw new PptxReadError("The archive unpacks to far more than its size explains.")
    return false
  }
  unzipSync(bytes, { filter })
}

const limitFor = (
  { length }: Uint8Array,
  { free, perPackedByte }: { readonly free: number; readonly perPackedByte: number }
): number => free + perPackedByte * length
