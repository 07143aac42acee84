/*
 * Reads a table into columns, rows and cells, with each cell's spans, margins, borders, fill and
 * text. Rows and cells are walked twice side by side, in the plain tree for their values and in
 * the ordered one for the order within their texts. The row and cell index go along to the text
 * reader, which builds the addresses of paragraphs and runs from them. Unread children of cells
 * are kept as sidecars of the cell.
 */
import {
  asEmu,
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  isElement,
  isTrue,
  numericAttr,
  orderedChildChildren,
  orderedChildChildrenList,
  type OrderedXml,
  type PartPath,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { collectUnknownSidecars, listed } from "../origin/rawSidecars.ts"
import { parseFill } from "../paint/parseFill.ts"
import { parseLine } from "../paint/parseLine.ts"
import { parseTextAnchor, parseTextBody, parseTextDirection } from "../text/parseTextBody.ts"
import type { TextBody } from "../text/TextBody.ts"
import type { DrawingPlace } from "./parseNodes.ts"
import type { CellBorders, TableCell, TableData, TableRow, TableStyleOptions } from "./ShapeNode.ts"

export function parseTable(
  table: XmlNode,
  ordered: OrderedXml | undefined,
  owner: DrawingPlace & { readonly nodeId: string | undefined }
): TableData {
  const properties = getChild(table, "tblPr")
  // A column without a width stays in the list with width 0, so that the cells after it don't move
  // to another column.
  return withoutUndefined({
    tableStyleId: getChildText(properties, "tableStyleId"),
    styleOptions: parseStyleOptions(properties),
    columns: getChildArray(getChild(table, "tblGrid"), "gridCol").map((column) => ({
      width: emuAttr(column, "w") ?? asEmu(0)
    })),
    rows: parseTableRows(
      table,
      owner.partPath,
      owner.nextId,
      owner.nodeId,
      owner.orderingSlot,
      ordered
    )
  })
}

function parseStyleOptions(properties: XmlNode | undefined): TableStyleOptions | undefined {
  // Only options that are on get an entry: `firstRow="1" bandRow="0"` gives `{ firstRow: true }`.
  const options = Object.entries(STYLE_OPTIONS).flatMap(([attribute, option]) =>
    isTrue(getAttr(properties, attribute)) ? [[option, true] as const] : []
  )
  return options.length > 0 ? Object.fromEntries(options) : undefined
}

/**
 * From the attribute in the file to the name in the model; an attribute missing here is not read.
 */
const STYLE_OPTIONS: Readonly<Record<string, keyof TableStyleOptions>> = {
  firstRow: "firstRow",
  lastRow: "lastRow",
  firstCol: "firstColumn",
  lastCol: "lastColumn",
  bandRow: "bandedRows",
  bandCol: "bandedColumns",
  rtl: "rightToLeft"
}

export function parseTableRows(
  table: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  tableNodeId: string | undefined,
  tableOrderingSlot: number,
  ordered: OrderedXml | undefined
): TableRow[] {
  // Paired with the plain rows by index alone, so both lists must hold the same rows in the same
  // order.
  const orderedRows = orderedChildChildrenList(ordered, "tr")
  return getChildArray(table, "tr").map((row, rowIndex) => {
    const orderedCells = orderedChildChildrenList(orderedRows[rowIndex], "tc")
    // The indexes count elements and not grid columns. A cell that is merged away still has its
    // element and its index, so in a row with `gridSpan="2"` followed by `hMerge="1"` the second
    // cell has index 1.
    return {
      height: emuAttr(row, "h") ?? asEmu(0),
      cells: getChildArray(row, "tc").map((cell, cellIndex) =>
        parseTableCell(cell, nextId, (text) =>
          parseTextBody(text, orderedChildChildren(orderedCells[cellIndex], "txBody"), {
            partPath,
            nextId,
            nodeId: tableNodeId,
            orderingSlot: tableOrderingSlot,
            tableCell: { rowIndex, cellIndex }
          })
        )
      )
    }
  })
}

/**
 * The text reader comes in as a function that already knows row and cell, so nothing in here
 * depends on where the cell stands.
 */
function parseTableCell(
  cell: XmlNode,
  nextId: SidecarIdFactory,
  readText: (text: XmlNode) => TextBody
): TableCell {
  const properties = getChild(cell, "tcPr")
  const text = getChild(cell, "txBody")
  // An attribute that is off is treated like one that is absent, and leaves no key.
  const flag = (name: string) => (isTrue(getAttr(cell, name)) ? true : undefined)
  return withoutUndefined({
    gridSpan: numericAttr(cell, "gridSpan"),
    rowSpan: numericAttr(cell, "rowSpan"),
    hMerge: flag("hMerge"),
    vMerge: flag("vMerge"),
    marginLeft: emuAttr(properties, "marL"),
    marginRight: emuAttr(properties, "marR"),
    marginTop: emuAttr(properties, "marT"),
    marginBottom: emuAttr(properties, "marB"),
    borders: parseCellBorders(properties, nextId),
    fill: parseFill(properties, nextId),
    textBody: text === undefined ? undefined : placeCellText(readText(text), properties),
    rawSidecars: listed(
      collectUnknownSidecars(cell, CELL_CHILDREN, nextId),
      collectUnknownSidecars(properties, CELL_PROPERTY_CHILDREN, nextId)
    )
  })
}

const CELL_CHILDREN = new Set(["txBody", "tcPr"])
/**
 * Borders and fills are read by `parseCellBorders` and `parseFill`. Other children, such as the
 * diagonal border "lnTlToBr", become sidecars.
 */
const CELL_PROPERTY_CHILDREN = new Set([
  "lnL",
  "lnR",
  "lnT",
  "lnB",
  "noFill",
  "solidFill",
  "gradFill",
  "blipFill",
  "pattFill",
  "grpFill"
])

/** Where the text stands is said by the cell, not by its text. */
function placeCellText(text: TextBody, properties: XmlNode | undefined): TextBody {
  // Without properties there is nothing to add, and the text is passed on as it is.
  if (!isElement(properties)) return text
  const placement = withoutUndefined({
    anchor: parseTextAnchor(getAttr(properties, "anchor")),
    vert: parseTextDirection(getAttr(properties, "vert"))
  })
  // What the cell says replaces the same property of the text, and the other properties stay:
  // `anchor="b"` sets the anchor to "bottom" and leaves the rest alone. The text is copied and not
  // changed in place.
  return Object.keys(placement).length > 0
    ? { ...text, properties: { ...text.properties, ...placement } }
    : text
}

export function parseCellBorders(
  properties: XmlNode | undefined,
  nextId: SidecarIdFactory
): CellBorders | undefined {
  // Most cells take theirs from the table's style.
  if (!isElement(properties)) return undefined
  // A side without an element is left out, which differs from a side whose line is there but says
  // "no line".
  const border = (name: string) => {
    const line = getChild(properties, name)
    return line === undefined ? undefined : parseLine(line, nextId)
  }
  const borders: CellBorders = withoutUndefined({
    top: border("lnT"),
    bottom: border("lnB"),
    left: border("lnL"),
    right: border("lnR")
  })
  // No border at all gives undefined and not `{}`: a lone `<a:lnT w="1"/>` gives just `top`, with
  // width 1.
  return Object.keys(borders).length > 0 ? borders : undefined
}
