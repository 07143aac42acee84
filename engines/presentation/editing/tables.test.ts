/*
 * Checks table edits by running commands on a small deck and looking at the result. Merged tables
 * are written as pictures made of letters, and read back into the same form, so that a case shows
 * its table before and after as short strings. Other tests compare the XML of new cells or the
 * borders that the model reports.
 */
import { describe, expect, it } from "vitest"
import { decodeXml, partBytesAt } from "../../office-files/index.ts"
import { table } from "../fixtures/deckElements.ts"
import { writeDeck } from "../fixtures/writeDeck.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import { placeKey, tableCellAnchors, withTrueSpans } from "../reading/tables/TableGrid.ts"
import { type EditorCommand, runCommands } from "./commands/runCommand.ts"

const partPath = "ppt/slides/slide1.xml"
/**
 * The node id is the one that the table gets below.
 */
const handle = { partPath, nodeId: "2" }

/**
 * The table lies at 1, 1 and is 6 inches wide and 3 high, whatever number of rows it has.
 */
const open = (rows: readonly (readonly string[])[]): PptxSourceModel =>
  readPptx(writeDeck({ slides: [[table(rows, { id: 2, at: [1, 1, 6, 3] })]] }), {
    isEditable: true
  })

const xmlOf = ({ packageGraph }: PptxSourceModel): string =>
  decodeXml(partBytesAt(packageGraph, partPath)!)

/** Equal letters beside each other are one cell. */
function writeMerged(picture: string): readonly (readonly string[])[] {
  const rows = picture.split("/").map((row) => row.split(""))
  // A letter has to fill one rectangle and stand for one cell only, since size and place come from
  // where it is found. In "AAB/AAC/DEF", A starts at 0, 0 and is 2 wide and 2 high.
  const place = (letter: string) => {
    const top = rows.findIndex((row) => row.includes(letter))
    const left = rows[top]!.indexOf(letter)
    const width = rows[top]!.filter((one) => one === letter).length
    return { top, left, width, height: rows.filter((row) => row.includes(letter)).length }
  }
  return rows.map((row, y) =>
    row.map((letter, x) => {
      const { top, left, width, height } = place(letter)
      // For that A, the first cell has both spans, the one to its right rowSpan and hMerge, the
      // one below gridSpan and vMerge, and the last one both merge marks.
      const marks = [
        x === left && width > 1 && `gridSpan="${width}"`,
        y === top && height > 1 && `rowSpan="${height}"`,
        x > left && `hMerge="1"`,
        y > top && `vMerge="1"`
      ].filter(Boolean)
      // Only the upper left cell has text, so a letter that shows up elsewhere afterwards comes
      // from the span.
      const text = x === left && y === top ? `<a:r><a:t>${letter}</a:t></a:r>` : ""
      return `<a:tc ${marks.join(" ")}><a:txBody><a:bodyPr/><a:p>${text}</a:p></a:txBody><a:tcPr/></a:tc>`
    })
  )
}

/** The same picture of what people see. "?" stands where no cell is. */
function picture({ slides }: PptxSourceModel): string {
  const shape = slides[0]!.shapes[0]!
  if (shape.kind !== "table") throw new Error("no table")
  const { columns } = shape.table
  const rows = withTrueSpans(shape.table.rows)
  const anchors = tableCellAnchors(rows, columns.length)
  return rows
    .map((_, row) =>
      columns
        .map((_column, column) => {
          // Each place a merged cell covers leads to that cell, so its letter is repeated over its
          // whole area.
          const cell = anchors.get(placeKey(row, column))
          const text = cell?.textBody?.paragraphs[0]!.runs.map((run) => run.text).join("")
          // A cell without text is drawn as ".", which is how new tracks appear.
          return cell ? text || "." : "?"
        })
        .join("")
    )
    .join("/")
}

describe("a table with merged cells", () => {
  // A line inside a merged cell makes it grow: a column at 1 gives "AAAB", while D, which is not
  // merged, gets an empty neighbour. At index 0 or 3 the new track lies outside and A stays as it
  // is. Deleting the first column or row takes away the cell that holds the text of A, and the
  // letter still has to be there.
  it.each([
    { step: "insertTableTrack", axis: "column", index: 0, after: ".AAB/.AAC/.DEF" },
    { step: "insertTableTrack", axis: "column", index: 1, after: "AAAB/AAAC/D.EF" },
    { step: "insertTableTrack", axis: "column", index: 3, after: "AAB./AAC./DEF." },
    { step: "insertTableTrack", axis: "row", index: 1, after: "AAB/AA./AAC/DEF" },
    { step: "insertTableTrack", axis: "row", index: 2, after: "AAB/AAC/.../DEF" },
    { step: "deleteTableTrack", axis: "column", index: 0, after: "AB/AC/EF" },
    { step: "deleteTableTrack", axis: "column", index: 1, after: "AB/AC/DF" },
    { step: "deleteTableTrack", axis: "row", index: 0, after: "AAC/DEF" },
    { step: "deleteTableTrack", axis: "row", index: 1, after: "AAB/DEF" }
  ] as const)("$step: $axis $index", ({ step, axis, index, after }) => {
    const deck = open(writeMerged("AAB/AAC/DEF"))
    const edited = runCommands(deck, [{ kind: step, handle, axis, index }])
    expect(picture(edited)).toBe(after)
    // It stays as wide as it is, and its frame is as high as its rows.
    const inch = 914_400
    // Rows start at one inch each, so "AAB/AA./AAC/DEF" has to be 4 inches high. The width stays
    // at 6 for columns as well.
    expect(edited.slides[0]!.shapes[0]).toMatchObject({
      transform: { width: 6 * inch, height: after.split("/").length * inch }
    })
  })

  it("keeps its last row and its last column", () => {
    const deck = open([["One"]])
    for (const axis of ["row", "column"] as const) {
      const deletion: EditorCommand = { kind: "deleteTableTrack", handle, axis, index: 0 }
      // The message begins with the kind of the command that failed.
      expect(() => runCommands(deck, [deletion])).toThrow("deleteTableTrack: table track delete")
    }
  })
})

it("brings the list of styles that other programs need to show a new one", () => {
  // The slide is empty, so the styles can't have come along with a table of the fixture.
  const bare = readPptx(writeDeck({ slides: [[]] }), { isEditable: true })
  const frame = { offsetX: 0, offsetY: 0, width: 1e6, height: 1e6, rowCount: 2, columnCount: 2 }
  const slideHandle = { partPath, nodeId: "1" }
  const { packageGraph } = runCommands(bare, [{ kind: "addTable", slideHandle, ...frame }])
  expect(partBytesAt(packageGraph, "ppt/tableStyles.xml")).toBeDefined()
})

it("lets new cells look like their neighbours, but not lead where they lead", () => {
  // Left open on purpose: the link fits in before the end tag, and the same look serves for a run
  // and for the end of a paragraph.
  const look = `lang="en-US" sz="1200"><a:latin typeface="Arial"/>`
  const properties = `<a:tcPr anchor="ctr"><a:lnB w="9"/><a:lnTlToBr w="9"/><a:noFill/></a:tcPr>`
  const link = `<a:hlinkClick action="ppaction://hlinkshowjump?jump=nextslide"/>`
  const cell = `<a:tc><a:txBody><a:bodyPr/><a:p><a:pPr algn="r"/><a:r><a:rPr ${look}${link}</a:rPr><a:t>One</a:t></a:r></a:p><a:p/></a:txBody>${properties}</a:tc>`
  const insertion: EditorCommand = { kind: "insertTableTrack", handle, axis: "row", index: 1 }
  // The new cell has a single paragraph without a run, so the look of the run moves to its end
  // properties, less the link. Alignment, anchor, fill and the bottom line are kept, the diagonal
  // line is not.
  const added = `<a:tc><a:txBody><a:bodyPr/><a:p><a:pPr algn="r"/><a:endParaRPr ${look}</a:endParaRPr></a:p></a:txBody>${properties.replace(`<a:lnTlToBr w="9"/>`, "")}</a:tc>`
  // The only row is 3 inches high, which is 3 times 914400, and the new one takes over that
  // height.
  expect(xmlOf(runCommands(open([[cell]]), [insertion]))).toContain(
    `${cell}</a:tr><a:tr h="2743200">${added}</a:tr>`
  )
})

it("draws lines on both sides of them, and through no merged cell", () => {
  // First the inner lines of columns 0 to 2 and both rows: A gets its bottom, C its right and top,
  // D its left and top. The line at column 1 would run through A, so it is left out there. B and E
  // reach beyond column 2 and get nothing.
  const deck = open(writeMerged("AAB/CDE"))
  const edited = runCommands(deck, [
    {
      kind: "setTableBorders",
      handle,
      region: { column: { from: 0, to: 2 }, row: { from: 0, to: 2 } },
      lines: "inner",
      outline: { width: 12_700 }
    },
    {
      kind: "setTableBorders",
      handle,
      region: { column: { from: 2, to: 2 }, row: { from: 0, to: 1 } },
      lines: "all",
      outline: { width: 25_400 }
    }
  ])
  // The second region has no width and is just the line at column 2 beside the first row, so it
  // sets the right of A and the left of B.
  const shape = edited.slides[0]!.shapes[0]!
  const widths = (shape.kind === "table" ? shape.table.rows : []).map(({ cells }) =>
    cells.map(({ borders = {} }) =>
      Object.entries(borders).map(([side, { width = 0 }]) => `${side} ${width / 12_700}`)
    )
  )
  // The empty list in the first row is the covered half of A, which never gets borders of its own.
  expect(widths).toEqual([
    [["bottom 1", "right 2"], [], ["left 2"]],
    [["top 1", "right 1"], ["top 1", "left 1"], []]
  ])
})
