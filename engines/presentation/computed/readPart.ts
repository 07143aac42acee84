/*
 * Reads a part of the package as text or as parsed XML, and gives undefined for a part that isn't
 * there.
 */
import { partBytesAt } from "../package/findPart.ts"
import type { PartPath } from "../package/PackageGraph.ts"
import type { PptxSourceModel } from "../source/PptxSourceModel.ts"
import { decodeXml } from "../xml/decodeXml.ts"
import { parseXmlTrees, XmlError, type XmlTrees } from "../xml/parseXml.ts"

export function readPartText(source: PptxSourceModel, partPath: PartPath): string | undefined {
  const bytes = partBytesAt(source.packageGraph, partPath)
  return bytes && decodeXml(bytes)
}

/** A part that is missing or no XML gives nothing. */
export function readPartXml(source: PptxSourceModel, partPath: PartPath): XmlTrees | undefined {
  const text = readPartText(source, partPath)
  // The check is for undefined because empty text is falsy too, but still has to reach the parser.
  if (text === undefined) return undefined
  try {
    return parseXmlTrees(text)
  } catch (error) {
    // Only a fault in the XML counts as no XML; other errors go on to the caller.
    if (error instanceof XmlError) return undefined
    throw error
  }
}
