import { parseXmlTrees, XmlError, type XmlTrees } from "../xml/parseXml.ts"
import type { PartPath } from "./PackageGraph.ts"
import { PptxReadError } from "./PptxReadError.ts"

/** A part that is no XML fails the whole deck, and the error says which part it is. */
export function parsePart(partPath: PartPath, text: string): XmlTrees {
  try {
    return parseXmlTrees(text)
  } catch (cause) {
    if (!(cause instanceof XmlError)) throw cause
    throw new PptxReadError(`Part '${partPath}' can't be read. ${cause.message}`, { cause })
  }
}
