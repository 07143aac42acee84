import { parseRangeReference } from "../base/cellReference.ts"
import type { Annotation } from "../formulas/followAnnotation.ts"
import type { XmlScan, XmlScanHandler } from "../xml/XmlScan.ts"

/** One of a worksheet's part, where it stands behind all cells. */
export interface CellAnnotation extends Annotation {
  /** Where the part names its cells, in bytes: a tag, or a text. */
  readonly start: number
  readonly end: number
  /** Of the tag. Newer programs name the cells in a text. */
  readonly attribute?: "ref" | "sqref"
}

/** The sections of a worksheet in which they stand. */
export const ANNOTATED_SECTIONS: ReadonlySet<string> = new Set([
  "conditionalFormatting",
  "dataValidations",
  "hyperlinks",
  "extLst"
])

const KINDS: Readonly<Record<string, Annotation["kind"]>> = {
  conditionalFormatting: "format",
  dataValidation: "validation"
}
const FORMULAS: ReadonlySet<string> = new Set(["formula", "formula1", "formula2", "f"])

/** Takes the elements of those sections. */
export class AnnotationReading implements XmlScanHandler {
  /** In the order of the part. */
  readonly annotations: CellAnnotation[] = []
  /** Of the one that is open, which may hold several elements. */
  #kind: Annotation["kind"] | undefined
  #formulas: string[] = []
  /** The element whose text comes next. */
  #element = ""

  open(scan: XmlScan): void {
    const { localName } = scan
    if (localName === "hyperlink") this.#add(scan, "link", [], "ref")
    const kind = KINDS[localName]
    if (kind) {
      this.#kind = kind
      this.#formulas = []
      if (scan.attribute("sqref") !== undefined) this.#add(scan, kind, this.#formulas, "sqref")
    }
    const value = this.#kind && localName === "cfvo" ? scan.attribute("val") : undefined
    if (value !== undefined) this.#formulas.push(value)
    this.#element = this.#kind ? localName : ""
  }

  text(scan: XmlScan): void {
    if (this.#element === "sqref") this.#add(scan, this.#kind!, this.#formulas)
    if (!FORMULAS.has(this.#element)) return
    // Blanks may stand before an element that has the formula.
    const formula = scan.text()
    if (formula.trim() !== "") this.#formulas.push(formula)
  }

  close({ localName }: XmlScan): void {
    this.#element = ""
    if (KINDS[localName]) this.#kind = undefined
  }

  #add(
    scan: XmlScan,
    kind: Annotation["kind"],
    formulas: readonly string[],
    attribute?: "ref" | "sqref"
  ): void {
    const { start, end } = scan
    const written = (attribute ? scan.attribute(attribute) : scan.text()) ?? ""
    const ranges = written.split(/\s+/).flatMap((range) => parseRangeReference(range) ?? [])
    this.annotations.push({ kind, ranges, formulas, start, end, ...(attribute && { attribute }) })
  }
}
