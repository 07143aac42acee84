import { decodeXml } from "../xml/decodeXml.ts"
import { parseXmlTrees, XmlError, XmlSizeError, type XmlTrees } from "../xml/parseXml.ts"
import type { PartPath } from "./PackageGraph.ts"
import { PptxReadError, PptxXmlLimitError } from "./PptxReadError.ts"

/** What readers take from these is found by its name alone. */
const UNORDERED_NAMES: ReadonlySet<string> = new Set(
  "Relationships Types nvSpPr nvPicPr nvCxnSpPr nvGrpSpPr nvGraphicFramePr xfrm prstGeom solidFill gradFill pattFill blipFill ln effectLst style bodyPr lstStyle pPr r fld br endParaRPr tblPr tblGrid tcPr txStyles clrScheme fontScheme effectStyleLst lnStyleLst clrMapOvr transition timing extLst".split(
    " "
  )
)

/** These stand where no reader asks for the order. */
const UNLISTED_NAMES: ReadonlySet<string> = new Set(
  "nvSpPr nvPicPr nvCxnSpPr nvGraphicFramePr xfrm prstGeom style bodyPr lstStyle endParaRPr tblPr tblGrid tcPr ln effectLst clrMapOvr transition timing extLst".split(
    " "
  )
)

/** Parts by their paths, in the order of the archive. */
export class EntryMap extends Map<PartPath, Uint8Array> {
  readonly #texts = new Map<PartPath, string>()
  #elementsLeft: number

  /** `maxElements` is for all parts together. */
  constructor(maxElements: number) {
    super()
    this.#elementsLeft = maxElements
  }

  override set(partPath: PartPath, bytes: Uint8Array): this {
    this.#texts.delete(partPath)
    return super.set(partPath, bytes)
  }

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

  /** A part that is no XML fails the whole deck, and the error says which part it is. */
  parse(partPath: PartPath): XmlTrees | undefined {
    const text = this.textOf(partPath)
    if (text === undefined) return undefined
    try {
      const trees = parseXmlTrees(text, {
        maxElements: this.#elementsLeft,
        unorderedNames: UNORDERED_NAMES,
        unlistedNames: UNLISTED_NAMES,
        hasBareOrder: true
      })
      this.#elementsLeft -= trees.elementCount
      return trees
    } catch (cause) {
      if (cause instanceof XmlSizeError) throw new PptxXmlLimitError({ cause })
      if (!(cause instanceof XmlError)) throw cause
      throw new PptxReadError(`Part '${partPath}' can't be read. ${cause.message}`, { cause })
    }
  }
}
