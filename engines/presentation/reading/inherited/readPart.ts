import {
  decodeXml,
  parseXmlTrees,
  partBytesAt,
  type PartPath,
  XmlError,
  type XmlTrees
} from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../deck/PptxSourceModel.ts"

/**
 * Reads parts that only some slides need. What was read is remembered with the part's bytes, however many
 * frames show the same part.
 */
export function createPartReader<Content extends object>(
  read: (text: string, partPath: PartPath) => Content
): (source: PptxSourceModel, partPath: PartPath | undefined) => Content | undefined {
  const remembered = new WeakMap<Uint8Array, Content>()
  return (source, partPath) => {
    const bytes = partPath === undefined ? undefined : partBytesAt(source.packageGraph, partPath)
    if (partPath === undefined || !bytes) return undefined
    let content = remembered.get(bytes)
    if (!content) remembered.set(bytes, (content = read(decodeXml(bytes), partPath)))
    return content
  }
}

/** Nothing for a text that is no XML. */
export function tryParseXml(text: string): XmlTrees | undefined {
  try {
    return parseXmlTrees(text)
  } catch (error) {
    if (error instanceof XmlError) return undefined
    throw error
  }
}
