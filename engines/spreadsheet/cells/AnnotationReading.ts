import { parseRangeReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { XmlScan, XmlScanHandler } from "../xml/XmlScan.ts"

/** A link, or what may be written into cells, such as a list to choose from. It stands in its part behind all cells. */
export interface CellAnnotation {
  /** The cells that it belongs to. */
  readonly ranges: readonly SpreadsheetRange[]
  /** Where the part names them, in bytes: a tag, or a text. */
  readonly start: number
  readonly end: number
  /** Of the tag. Newer programs name the cells in a text. */
  readonly attribute?: "ref" | "sqref"
}

/** The sections of a worksheet in which they stand. */
export const ANNOTATED_SECTIONS: ReadonlySet<string> = new Set([
  "dataValidations",
  "hyperlinks",
  "extLst"
])

const FORMULAS: ReadonlySet<string> = new Set(["formula1", "formula2", "f"])

/** Takes the elements of those sections. */
export class AnnotationReading implements XmlScanHandler {
  /** In the order of the part. */
  readonly annotations: CellAnnotation[] = []
  /** What may be written into cells, such as the cells that a list to choose from stands in. */
  readonly formulas: string[] = []
  #isValidationOpen = false
  /** The element whose text comes next. */
  #element = ""

  open(scan: XmlScan): void {
    const { localName } = scan
    if (localName === "hyperlink") this.#add(scan, scan.attribute("ref") ?? "", "ref")
    if (localName === "dataValidation") {
      this.#isValidationOpen = true
      const written = scan.attribute("sqref")
      if (written !== undefined) this.#add(scan, written, "sqref")
    }
    this.#element = this.#isValidationOpen ? localName : ""
  }

  text(scan: XmlScan): void {
    if (this.#element === "sqref") this.#add(scan, scan.text())
    else if (FORMULAS.has(this.#element)) this.formulas.push(scan.text())
  }

  close({ localName }: XmlScan): void {
    this.#element = ""
    if (localName === "dataValidation") this.#isValidationOpen = false
  }

  #add({ start, end }: XmlScan, written: string, attribute?: CellAnnotation["attribute"]): void {
    const ranges = written.split(/\s+/).flatMap((range) => parseRangeReference(range) ?? [])
    this.annotations.push({ ranges, start, end, ...(attribute && { attribute }) })
  }
}
