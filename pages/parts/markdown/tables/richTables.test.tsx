/*
 * Checks tables from the sorting of single values up to the drawn table with its menu. The first
 * half calls the sorting, writing and shadow functions directly; the second draws markdown in a
 * browser, clicks through the menus and reads the rows back from the page. Most expectations are
 * exact strings, so a change of spacing or line ends in the serializers shows up here.
 */
import { describe, expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { parseMarkdown, type Table } from "#engines/markdown/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../chat/WendleMarkdown.tsx"
import { draw } from "../fixtures/draw.ts"
import { formatRichTableHTMLElementsForCopy } from "./formatRichTableHTMLElementsForCopy.ts"
import { getShadowRight } from "./getShadowRight.ts"
import { getSortingFn } from "./getSortingFn.ts"
import {
  escapeCsvValue,
  serializeMarkdownTableToCsv,
  serializeMarkdownTableToHtml,
  serializeMarkdownTableToMarkdown
} from "./serializeMarkdownTable.ts"

/**
 * Takes the first block of the text, which therefore has to be the table.
 */
const tableOf = (text: string) => parseMarkdown(text).children[0] as Table

// Each case gives a column as it comes and as it should stand. Missing cells go first and texts
// after numbers. In the fifth case 1.020 € has to follow 980 €, so its dot separates thousands
// although the locale is "en".
it.each([
  [
    ["b", "10", undefined, "9", "a"],
    [undefined, "9", "10", "a", "b"]
  ],
  [
    ["1,250.5 kg", "1,250 kg", "-5 kg", "900 kg"],
    ["-5 kg", "900 kg", "1,250 kg", "1,250.5 kg"]
  ],
  [
    ["6 h 36 min", "10 h", "6 h 4 min"],
    ["6 h 4 min", "6 h 36 min", "10 h"]
  ],
  [
    ["€ 3,50", "€ 3", "n/a"],
    ["€ 3", "€ 3,50", "n/a"]
  ],
  [
    ["1.020 €", "980 €", "1.234,50 €"],
    ["980 €", "1.020 €", "1.234,50 €"]
  ],
  [
    ["Room 10", "Room 9", "ändern", "Zelt"],
    ["ändern", "Room 9", "Room 10", "Zelt"]
  ]
])("sorts %j", (values, sorted) => {
  // An undefined value becomes a row without cells, which is not the same as a cell with empty
  // text. The markdown cell is a filler that sorting does not read.
  const rows = values.map((value, index) => ({
    index,
    cells:
      value === undefined
        ? []
        : [{ value, node: null, markdownCell: tableOf("|a|\n|-|").children[0]!.children[0]! }]
  }))
  expect(rows.toSorted(getSortingFn(0, rows, "en")).map(({ cells }) => cells[0]?.value)).toEqual(
    sorted
  )
})

describe("a table in writing", () => {
  // One table holds the awkward content: a pipe within a cell, angle brackets in code, quotes
  // around a comma, a formula and a link with a script address.
  const table = tableOf(
    '| *a* | b\\|c |\n| :-: | --- |\n| `<d>` | "e, f" |\n| =SUM(A1) | [g](javascript:h) |'
  )

  it("is markdown", () => {
    // Written and parsed again, the table must give the same HTML. This lets the markdown itself
    // differ in spelling from the source.
    const markdown = serializeMarkdownTableToMarkdown(table)
    expect(serializeMarkdownTableToHtml(tableOf(markdown))).toBe(
      serializeMarkdownTableToHtml(table)
    )
    expect(markdown.split("\n")[1]).toBe("| :---: | --- |")
  })

  it("is HTML, each cell on a line", () => {
    // A table without body rows leaves one empty line within tbody.
    expect(serializeMarkdownTableToHtml(tableOf("| *a* |\n|-|"))).toBe(
      "<table>\n  <thead>\n    <tr>\n      <th><em>a</em></th>\n    </tr>\n  </thead>\n  <tbody>\n\n  </tbody>\n</table>"
    )
    expect(serializeMarkdownTableToHtml(table)).toContain("<td><code>&lt;d&gt;</code></td>")
    expect(serializeMarkdownTableToHtml(table)).not.toContain("javascript")
  })

  it("is CSV in which nothing runs", () => {
    // The quoted cell has its quotes doubled and is then wrapped in another pair, which makes
    // three in a row at both ends. The link leaves just its text.
    expect(serializeMarkdownTableToCsv(table)).toBe('\uFEFFa,b|c\r\n<d>,"""e, f"""\r\n\'=SUM(A1),g')
    // With a semicolon as separator, the comma in "+1,5 %" needs no quotes. A signed number passes
    // as it is, while -A1 gets an apostrophe.
    expect(["-5", "+1,5 %", "-A1", "plain"].map((value) => escapeCsvValue(value, ";"))).toEqual([
      "-5",
      "+1,5 %",
      "'-A1",
      "plain"
    ])
  })
})

function shadowAt(scrollLeft: number): string {
  return getShadowRight({
    element: { scrollLeft, scrollWidth: 900, clientWidth: 500 },
    color: "red"
  })
}

it("shows no shadow when nothing is hidden, and never more than a little", () => {
  expect(shadowAt(400)).toBe("")
  // At 396 there are 900 - 396 - 500 = 4 pixels hidden, so the offset is 4. At 0 there are 400,
  // and the offset stops at 10. The third word of the shadow is that offset.
  expect([shadowAt(396), shadowAt(0)].map((shadow) => shadow.split(" ")[2])).toEqual([
    "-4px",
    "-10px"
  ])
})

/**
 * Reads what is in the DOM, whatever its style: a column that is merely made invisible would still
 * be listed.
 */
function rowsOf(root: Element): string[] {
  return Array.from(root.querySelectorAll("tr"), (row) =>
    Array.from(row.cells, (cell) => cell.textContent).join(" ")
  )
}

describe("on the page", () => {
  // The rows stand in falling order in the text, so sorting upwards visibly changes them.
  const text = "| Room/hall | Price | Note |\n|---|--:|---|\n| b | 10 | x |\n| a | 9 | y |"
  const show = () =>
    draw(
      <EnglishTexts>
        <WendleMarkdown>{text}</WendleMarkdown>
      </EnglishTexts>
    ).element

  it("copies the rows and columns that are shown, in their order", async () => {
    // The mock keeps the real clipboard out and records what would have been written.
    const write = vi.spyOn(navigator.clipboard, "write").mockResolvedValue()
    const element = show()
    expect(element.querySelector("th")?.innerHTML).toBe("Room/<wbr>hall")
    await page.getByRole("columnheader", { name: "Price" }).click()
    await page.getByRole("button", { name: "Table actions" }).click()
    await page.getByRole("menuitem", { name: "Columns" }).click()
    await page.getByRole("menuitemcheckbox", { name: "Note" }).click()
    // Sorted by price, 9 stands before 10, and the Note column is gone.
    expect(rowsOf(element)).toEqual(["Room/hall Price", "a 9", "b 10"])
    await userEvent.keyboard("{Escape}")
    await page.getByRole("button", { name: "Table actions" }).click()
    await page.getByRole("menuitem", { name: "Copy as Markdown" }).click()
    const copied = await write.mock.calls[0]![0][0]!.getType("text/plain")
    // The copy repeats the order and the columns on the page, and Price keeps its alignment to the
    // right.
    expect(await copied.text()).toBe("| Room/hall | Price |\n| --- | ---: |\n| a | 9 |\n| b | 10 |")
  })

  it("sorts both ways by its menu", async () => {
    const element = show()
    await page.getByRole("button", { name: "Table actions" }).click()
    await page.getByRole("menuitem", { name: "Sort by" }).click()
    await page.getByRole("menuitemradio", { name: "Room/hall" }).click()
    expect(rowsOf(element).slice(1)).toEqual(["a 9 y", "b 10 x"])
    await page.getByRole("menuitemcheckbox", { name: "Descending" }).click()
    expect(rowsOf(element).slice(1)).toEqual(["b 10 x", "a 9 y"])
  })

  it("is plain in a copy of the answer", () => {
    const copy = formatRichTableHTMLElementsForCopy(show())
    expect(rowsOf(copy)).toEqual(["Room/hall Price Note", "b 10 x", "a 9 y"])
    // Neither the controls nor inline styles may come along.
    expect(copy.querySelector("button, [style]")).toBeNull()
  })
})
