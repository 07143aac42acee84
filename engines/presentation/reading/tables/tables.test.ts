/*
 * Checks the computed look of tables from end to end: most tests write a small deck, read it back
 * and look at the cells of its only table. They cover where a style is found, how its parts and
 * the background combine, how borders of cells and style share an edge, and how spans are limited.
 * The last group goes to the built-in styles directly and checks their recolouring.
 */
import { describe, expect, it } from "vitest"
import { table } from "../../fixtures/deckElements.ts"
import { writeDeck } from "../../fixtures/writeDeck.ts"
import type { ComputedTableElement } from "../computed/ComputedView.ts"
import { createComputedView } from "../computed/createComputedView.ts"
import { readPptx } from "../deck/readPptx.ts"
import type { ComputedTableCell } from "./ComputedTable.ts"
import { builtInTableStyle, recolorTableStylePart } from "./styles/builtInTableStyle.ts"

const MEDIUM_2_ACCENT_1 = "{5C22544A-7EE6-4342-B048-85BDC9FD1C3A}"
const DARK_2_ACCENTS_3_AND_4 = "{91EBBBCC-DAD2-459C-BE2E-F6DE35CF9A28}"
const THEMED_2_ACCENT_2 = "{18603FDC-E32A-4AB5-989C-0864C3EAD2B8}"

const cell = (attributes: string, properties = "", text = "x") =>
  `<a:tc ${attributes}><a:txBody><a:bodyPr/><a:p><a:r><a:t>${text}</a:t></a:r></a:p></a:txBody><a:tcPr>${properties}</a:tcPr></a:tc>`

/**
 * Puts one table on one slide and returns its computed cells by row. `parts` holds the attributes
 * that switch parts of the style on; an empty string is passed on, while an empty `styleId` counts
 * as none. `deckStyles` becomes the deck's own list of styles, and without it the deck is given
 * none.
 */
function compute(
  rows: readonly (readonly string[])[],
  styleId?: string,
  parts?: string,
  deckStyles?: string
): readonly (readonly ComputedTableCell[])[] {
  const element = table(rows, {
    ...(styleId && { styleId }),
    ...(parts !== undefined && { parts })
  })
  const deck = writeDeck({
    slides: [[element]],
    parts: deckStyles === undefined ? {} : { "ppt/tableStyles.xml": deckStyles }
  })
  const found = createComputedView(readPptx(deck)).slides[0]!.elements[0] as ComputedTableElement
  return found.table.rows.map(({ cells }) => cells)
}

/**
 * The hex value of a solid fill, else the kind of the fill, so that a failure shows what was found
 * instead.
 */
const colorOf = ({ fill }: ComputedTableCell) =>
  fill?.kind === "solid" ? fill.color?.hex : fill?.kind
const grid = (rows: number, columns: number) =>
  Array.from({ length: rows }, () => Array.from({ length: columns }, () => "x"))

/**
 * Sets nothing but the left border of the whole table, whose colour then tells which style was
 * used.
 */
const ownStyle = (color: string) =>
  `<a:tblStyle styleId="{OWN}"><a:wholeTbl><a:tcStyle><a:tcBdr><a:left><a:ln><a:solidFill><a:srgbClr val="${color}"/></a:solidFill></a:ln></a:left></a:tcBdr></a:tcStyle></a:wholeTbl></a:tblStyle>`

describe("the style of a table", () => {
  it("paints header, bands and the rest, and its text", () => {
    const rows = compute(grid(4, 2), MEDIUM_2_ACCENT_1, `firstRow="1" bandRow="1" lastCol="1"`)
    // The bands are counted from below the header, so row 1 is odd and row 3 is odd again. The
    // last column looks like the header and wins over the bands.
    const [header, odd, even] = ["#4472C4", "#CFD5EA", "#E9EBF5"]
    expect(rows.map((cells) => cells.map(colorOf))).toEqual([
      [header, header],
      [odd, header],
      [even, header],
      [odd, header]
    ])
    // The first column shows the header's text in row 0 and that of a plain band in row 1.
    const texts = rows.map(([first]) => first!.textBody!.paragraphs[0]!.runs[0]!.properties)
    expect(texts[0]).toMatchObject({ bold: true, color: { hex: "#FFFFFF" }, typeface: "Calibri" })
    expect(texts[1]).toMatchObject({ color: { hex: "#000000" } })
    expect(rows[0]![0]!.borders?.bottom).toMatchObject({ width: 38100 })
  })

  it.each([
    { when: "the table names none", styleId: undefined, border: undefined },
    {
      when: "nobody knows it",
      styleId: "{00000000-0000-0000-0000-000000000000}",
      border: "#000000"
    },
    { when: "the deck has its own", styleId: "{own}", border: "#FF0000" }
  ])("is found when $when", ({ styleId, border }) => {
    // Two styles with the same id, green before red: red is expected because the later one wins.
    // The case that asks for "{own}" in small letters also shows that ids are compared in
    // capitals. An unknown id falls back to the built-in grid with its black lines.
    const list = `<a:tblStyleLst xmlns:a="a">${ownStyle("00FF00")}${ownStyle("FF0000")}</a:tblStyleLst>`
    const [[first]] = compute(grid(1, 1), styleId, "", list) as [[ComputedTableCell]]
    const fill = first.borders?.left?.fill
    expect(fill?.kind === "solid" ? fill.color?.hex : undefined).toBe(border)
  })

  it("survives a list of styles that is no XML", () => {
    // The unclosed tag makes the parser throw an XmlError, which resolveTableStyle turns into an
    // empty list; the built-in style is then still found.
    expect(compute(grid(1, 1), MEDIUM_2_ACCENT_1, "", "<a:tblStyleLst")).toHaveLength(1)
  })

  it("lies over the background of the whole table", () => {
    // Only row 0 lies in a band with a fill. Its green channel is 255 * 0.2 + 125 * 0.8 = 151, or
    // 97 in hex. Row 1 has no fill of its own and shows the background.
    const rows = compute(grid(2, 1), THEMED_2_ACCENT_2, `bandRow="1"`)
    // White at 20 % over the accent, then the accent alone.
    expect(rows.map(([first]) => colorOf(first!))).toEqual(["#F1975A", "#ED7D31"])
  })
})

/**
 * `content` has to end the opening tag itself, which is why the callers pass `w="25400">` with the
 * bracket.
 */
const line = (side: string, content: string) => `<a:${side} ${content}</a:${side}>`

describe("borders", () => {
  const red = `<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>`

  it("of a cell take from the style what they lack", () => {
    // The cell's left line has a width but no colour. The width stays, and the white comes from
    // the style.
    const [[first]] = compute(
      [[cell("", line("lnL", `w="25400">`)), cell("")]],
      MEDIUM_2_ACCENT_1,
      ""
    ) as [[ComputedTableCell]]
    expect(first.borders?.left).toMatchObject({ width: 25400, fill: { color: { hex: "#FFFFFF" } } })
  })

  it("of the style leave free what a neighbour's own border takes", () => {
    // A cell across three columns lies over three single cells, and the middle one has a top
    // border of its own.
    const rows = compute(
      [
        [cell(`gridSpan="3"`), cell(`hMerge="1"`), cell(`hMerge="1"`)],
        [cell(""), cell("", line("lnT", `w="25400">${red}`)), cell("")]
      ],
      MEDIUM_2_ACCENT_1,
      ""
    )
    const [wide] = rows[0]!
    // The edge is no longer of one kind, so `bottom` is absent as a whole and its pieces stand in
    // `borderSegments`. The top edge has no such neighbour and stays whole.
    expect(wide!.borders).not.toHaveProperty("bottom")
    expect(wide!.borders).toHaveProperty("top")
    // Tracks are counted from 0 and the end is exclusive. The gap from 1 to 2 belongs to the red
    // line of the cell below.
    expect(wide!.borderSegments?.bottom).toMatchObject([
      { startTrack: 0, endTrack: 1 },
      { startTrack: 2, endTrack: 3 }
    ])
  })
})

it("lets no span reach beyond the cells it covers", () => {
  // The row has two cells and the table one row, so a billion shrinks to 2 and 1.
  const rows = compute([[cell(`gridSpan="1000000000" rowSpan="1000000000"`), cell(`hMerge="1"`)]])
  expect(rows[0]![0]).toMatchObject({ gridSpan: 2, rowSpan: 1 })
})

it("ends soon with a cell that covers a billion places, most of them without a cell", () => {
  // 30,000 by 30,000 makes 900 million covered places, yet the table has only 59,999 cells. Work
  // must follow the cells; a step for each place would take far too long.
  const size = 30_000
  const head = cell(`gridSpan="${size}" rowSpan="${size}"`, line("lnL", `w="1">`))
  const rows = [
    [head, ...Array.from({ length: size - 1 }, () => `<a:tc hMerge="1"/>`)],
    ...Array.from({ length: size - 1 }, () => [`<a:tc vMerge="1"/>`])
  ]
  expect(compute(rows)[0]![0]).toMatchObject({ gridSpan: size, rowSpan: size })
})

/**
 * Collects the scheme colour names anywhere inside a value, in the order of its JSON, so the tests
 * needn't know how fills and lines are nested.
 */
const schemes = (part: unknown) =>
  Array.from(JSON.stringify(part).matchAll(/"scheme":"(\w+)"/g), ([, name]) => name)

describe("built-in styles", () => {
  it("recolour the header apart, and keep the line above the totals", () => {
    // This variant has a header colour of its own, which is what makes the last row keep its top
    // line.
    const { wholeTbl, firstRow, lastRow } = builtInTableStyle(DARK_2_ACCENTS_3_AND_4)!
    expect(schemes(wholeTbl!.fill)).toEqual(["accent3"])
    expect(schemes(wholeTbl!.text)).toEqual(["dk1"])
    expect(schemes(firstRow!.fill)).toEqual(["accent4"])
    // The border stays dk1 while the fill behind it in the markup is recoloured.
    expect([schemes(lastRow!.borders), schemes(lastRow!.fill)]).toEqual([["dk1"], ["accent3"]])
  })

  it("leave other colours as they are", () => {
    // accent10 begins with accent1, so this fails if only the start of a name is compared.
    const xml = `<a:band1H><a:schemeClr val="accent1"/><a:schemeClr val="accent10"/></a:band1H>`
    // recolorTableStylePart doesn't read `base`. Without `firstRowTo` the header would get `to` as
    // well.
    const variant = { base: "", from: "accent1", to: "accent5" }
    expect(recolorTableStylePart(xml, "band1H", variant)).toBe(
      `<a:band1H><a:schemeClr val="accent5"/><a:schemeClr val="accent10"/></a:band1H>`
    )
  })
})
