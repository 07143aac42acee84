/*
 * Reads the styles part of a workbook in one pass into lists whose places serve as ids for cell
 * formats. The scan calls open and close for its elements, and the reader tells by depth and by
 * the open list what each one means. A font, fill or border is gathered while its element is open
 * and stored when it closes, either in its list or in the open differential style. The reader is
 * itself the result, so it is complete once the scan has ended.
 */
import { RELATIONSHIP_TYPES, XlsxRefusalError } from "../../office-files/index.ts"
import {
  SPREADSHEET_BORDER_STYLES,
  type SpreadsheetBorderStyle
} from "../changes/SpreadsheetWorkbookChange.ts"
import { readSpreadsheetColor } from "../colours/readSpreadsheetColor.ts"
import type { SpreadsheetColor } from "../colours/SpreadsheetColor.ts"
import { scanXlsxPart } from "../package/scanXlsxPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import { parseXmlBoolean } from "../xml/parseXmlBoolean.ts"
import type { XmlScan, XmlScanHandler } from "../xml/XmlScan.ts"
import type {
  SourceAlignment,
  SourceBorder,
  SourceCellFormat,
  SourceDifferentialStyle,
  SourceFill,
  SourceStyles
} from "./SourceStyles.ts"
import { readFontProperty, type SpreadsheetFont } from "./SpreadsheetFont.ts"

/**
 * Lets the reader fill in objects step by step that others see as read-only.
 */
type Writable<Value> = { -readonly [Key in keyof Value]: Value[Key] }

/** A workbook without a styles part has empty lists. */
export async function readStyles(workbook: XlsxWorkbook): Promise<SourceStyles> {
  const { package: source, part, namespaceUri } = workbook
  const [stylesPart] = await source.linkedParts(part.name, RELATIONSHIP_TYPES.styles)
  // Elements are matched against the namespace of the workbook part, so the styles part has to use
  // the same one.
  const reader = new StylesReader(namespaceUri)
  if (stylesPart) await scanXlsxPart(stylesPart, reader)
  return reader
}

/** Fonts, fills and borders stand in lists of their own, and in the formats for conditions. */
export class StylesReader implements SourceStyles, XmlScanHandler {
  readonly numberFormats = new Map<number, string>()
  readonly fonts: SpreadsheetFont[] = []
  readonly fills: SourceFill[] = []
  readonly borders: SourceBorder[] = []
  /**
   * Formats are named by their place here, so an entry may be replaced but not dropped or moved.
   */
  readonly cellFormats: SourceCellFormat[] = []
  readonly differentialStyles: SourceDifferentialStyle[] = []
  readonly tableStyles = new Map<string, Map<string, number>>()
  /**
   * Stays undefined until the first rgbColor, so that a file without a palette of its own can be
   * told apart.
   */
  indexedColors?: string[]

  readonly #namespaceUri: string
  /** The list that is open, by the name of its element. */
  #list = ""
  #tableStyle: Map<string, number> | undefined
  #differentialStyle: Writable<SourceDifferentialStyle> | undefined
  /**
   * Kept because the element may stand at another depth when it belongs to another part.
   */
  #differentialStyleDepth = 0
  /** The open font, fill or border, and where its element stands. */
  #component: "font" | "fill" | "border" | undefined
  #componentDepth = 0
  #font: SpreadsheetFont = {}
  #fill: Writable<SourceFill> = {}
  #border: Writable<SourceBorder> = {}
  /**
   * Starts afresh with each child of a border and is stored when that child closes, since its
   * colour comes in an element of its own.
   */
  #side: { style?: SpreadsheetBorderStyle; color?: SpreadsheetColor } = {}

  constructor(namespaceUri: string) {
    this.#namespaceUri = namespaceUri
  }

  open(scan: XmlScan): void {
    const { depth, localName } = scan
    if (scan.namespaceUri !== this.#namespaceUri) return
    if (depth === 1 && localName !== "styleSheet") {
      throw new XlsxRefusalError("malformed_source", "XLSX styles part has another root.")
    }
    // The order of these branches matters: an open component takes what is inside it first, then
    // an open differential style, and just then do the fixed depths of the lists count.
    if (depth === 2) this.#list = localName
    else if (this.#component) this.#readProperty(scan)
    else if (this.#differentialStyle) {
      if (depth === this.#differentialStyleDepth + 1) this.#openDifferentialProperty(scan)
    } else if (depth === 3) this.#openRecord(scan)
    else if (this.#list === "tableStyles" && depth === 4) {
      const element = scan.attribute("type") ?? ""
      // A missing dxfId becomes NaN, which finds no differential style later, so the part is left
      // out.
      this.#tableStyle?.set(element, scan.wholeAttribute("dxfId") ?? NaN)
    } else if (this.#list === "cellXfs" && depth === 4 && localName === "alignment") {
      // The format was added when its xf opened. Taking it off and adding a copy at once keeps its
      // place, and thus its id.
      const format = this.cellFormats.pop()!
      this.cellFormats.push({ ...format, alignment: readAlignment(scan) })
    } else if (this.#list === "cellXfs" && depth === 4 && localName === "protection") {
      // The format is marked just where locked reads as false; otherwise it stays without the
      // flag.
      if (parseXmlBoolean(scan.attribute("locked")) !== false) return
      const format = this.cellFormats.pop()!
      this.cellFormats.push({ ...format, isUnlocked: true })
    } else if (this.#list === "colors" && depth === 4 && localName === "rgbColor") {
      ;(this.indexedColors ??= []).push(`#${(scan.attribute("rgb") ?? "").slice(-6)}`)
    }
  }

  close({ depth, localName, namespaceUri }: XmlScan): void {
    if (namespaceUri !== this.#namespaceUri) return
    // Sides are the direct children of a border; the colour inside one closes deeper and must not
    // end it.
    if (this.#component === "border" && depth === this.#componentDepth + 1) this.#endSide(localName)
    if (this.#component && depth === this.#componentDepth) this.#endComponent()
    if (depth === 3) this.#differentialStyle = undefined
  }

  /** Fills the style from what stands in the element that opens, which may belong to another part. */
  openDifferentialStyle({ depth }: XmlScan): SourceDifferentialStyle {
    this.#differentialStyle = {}
    this.#differentialStyleDepth = depth
    // Still empty when it is returned: the elements that follow fill this same object, so callers
    // have to keep it and not a copy.
    return this.#differentialStyle
  }

  #openRecord(scan: XmlScan): void {
    const { localName } = scan
    // The list is part of the key because the same element stands in several lists. An xf in
    // cellStyleXfs, for instance, must not be added to cellFormats, as it would shift the ids.
    const record = `${this.#list}/${localName}`
    if (record === "numFmts/numFmt") {
      this.numberFormats.set(scan.wholeAttribute("numFmtId") ?? 0, readFormatCode(scan))
    } else if (record === "cellXfs/xf") {
      this.cellFormats.push(readCellFormat(scan))
    } else if (record === "tableStyles/tableStyle") {
      // A new map for each style keeps the elements that follow apart from those of the style
      // before.
      this.#tableStyle = new Map()
      this.tableStyles.set(scan.attribute("name") ?? "", this.#tableStyle)
    } else if (record === "dxfs/dxf") {
      this.differentialStyles.push(this.openDifferentialStyle(scan))
    } else if (record === "fonts/font" || record === "fills/fill" || record === "borders/border") {
      this.#openComponent(scan)
    }
  }

  #openDifferentialProperty(scan: XmlScan): void {
    // Number format and alignment are complete in their attributes, so they are stored at once;
    // the others wait for their children.
    if (scan.localName === "numFmt") this.#differentialStyle!.numberFormat = readFormatCode(scan)
    else if (scan.localName === "alignment")
      this.#differentialStyle!.alignment = readAlignment(scan)
    else this.#openComponent(scan)
  }

  #openComponent(scan: XmlScan): void {
    const { localName } = scan
    // Other elements, such as protection in a differential style, open nothing, and so their
    // contents are passed over.
    if (localName !== "font" && localName !== "fill" && localName !== "border") return
    this.#component = localName
    this.#componentDepth = scan.depth
    if (localName === "font") this.#font = {}
    else if (localName === "fill") this.#fill = {}
    else {
      // A new object each time, because the last one has been handed out and is still in use.
      this.#border = {}
      if (parseXmlBoolean(scan.attribute("diagonalDown"))) this.#border.diagonalDown = true
      if (parseXmlBoolean(scan.attribute("diagonalUp"))) this.#border.diagonalUp = true
    }
  }

  #readProperty(scan: XmlScan): void {
    // Properties of a font and sides of a border are direct children. Colours of a fill stand
    // deeper, within patternFill or a gradient's stop, so a fill is read at any depth.
    const isChild = scan.depth === this.#componentDepth + 1
    if (this.#component === "font") {
      if (isChild) this.#font = { ...this.#font, ...readFontProperty(scan) }
    } else if (this.#component === "fill") {
      this.#readFillProperty(scan)
    } else if (isChild) {
      const style = SPREADSHEET_BORDER_STYLES.find((name) => name === scan.attribute("style"))
      // Without a known style the side stays empty, and endSide drops it even if a colour follows.
      this.#side = style ? { style } : {}
    } else if (scan.localName === "color") {
      const color = readSpreadsheetColor(scan)
      if (color) this.#side.color = color
    }
  }

  #readFillProperty(scan: XmlScan): void {
    const color = readSpreadsheetColor(scan)
    switch (scan.localName) {
      case "patternFill": {
        const pattern = scan.attribute("patternType")
        if (pattern !== undefined) this.#fill.pattern = pattern
        return
      }
      case "fgColor":
        if (color) this.#fill.foreground = color
        return
      case "bgColor":
        if (color) this.#fill.background = color
        return
      case "color":
        // Keeps the first stop and the latest one: stops a, b and c give [a], then [a, b], then
        // [a, c].
        if (color) this.#fill.stops = [...(this.#fill.stops ?? []).slice(0, 1), color]
    }
  }

  #endSide(localName: string): void {
    const { style, color } = this.#side
    // An element that names no side gives undefined here and is ignored.
    const name = SIDES[localName]
    if (style && name) this.#border[name] = { style, ...(color && { color }) }
  }

  #endComponent(): void {
    // Within a differential style the component belongs to that style; adding it to the shared
    // list would shift the ids of those after it.
    const style = this.#differentialStyle
    if (this.#component === "font") {
      if (style) style.font = this.#font
      else this.fonts.push(this.#font)
    } else if (this.#component === "fill") {
      if (style) style.fill = this.#fill
      else this.fills.push(this.#fill)
    } else if (style) {
      style.border = this.#border
    } else {
      this.borders.push(this.#border)
    }
    // Otherwise the next element would be read as a property of the component that has just
    // closed.
    this.#component = undefined
  }
}

/** Strict files name the sides by the direction in which people read. */
const SIDES: Readonly<Record<string, Exclude<keyof SourceBorder, "diagonalDown" | "diagonalUp">>> =
  {
    top: "top",
    right: "right",
    end: "right",
    bottom: "bottom",
    left: "left",
    start: "left",
    horizontal: "horizontal",
    vertical: "vertical",
    diagonal: "diagonal"
  }

const readFormatCode = (scan: XmlScan): string => scan.attribute("formatCode") ?? "General"

function readCellFormat(scan: XmlScan): SourceCellFormat {
  // A missing id counts as 0, the first record of its list.
  return {
    numberFormatId: scan.wholeAttribute("numFmtId") ?? 0,
    fontId: scan.wholeAttribute("fontId") ?? 0,
    fillId: scan.wholeAttribute("fillId") ?? 0,
    borderId: scan.wholeAttribute("borderId") ?? 0,
    ...(parseXmlBoolean(scan.attribute("quotePrefix")) && { quotePrefix: true })
  }
}

function readAlignment(scan: XmlScan): SourceAlignment {
  const horizontal = scan.attribute("horizontal")
  const vertical = scan.attribute("vertical")
  // Rotation and indent of 0 are left out like missing ones, and so are flags that aren't true, so
  // an alignment holds just what departs from the default.
  return {
    ...(horizontal !== undefined && { horizontal }),
    ...(vertical !== undefined && { vertical }),
    ...(scan.wholeAttribute("textRotation") && {
      textRotation: scan.wholeAttribute("textRotation")!
    }),
    ...(parseXmlBoolean(scan.attribute("wrapText")) && { wrapText: true }),
    ...(scan.wholeAttribute("indent") && { indent: scan.wholeAttribute("indent")! }),
    ...(parseXmlBoolean(scan.attribute("shrinkToFit")) && { shrinkToFit: true })
  }
}
