/*
 * Checks copying, click chains, dragging, painting and address finding on buffers filled by a real
 * headless emulator, so wrapping and wide cells are the emulator's own. Most cases print some
 * output and compare the text or positions that come back; the click chain and the painted spans
 * are tested on plain values.
 */
import { UnicodeGraphemesAddon } from "@xterm/addon-unicode-graphemes"
import xterm from "@xterm/headless"
import { describe, expect, it } from "vitest"
import { findUrls } from "../links/findUrls.ts"
import { extendRange } from "./extendRange.ts"
import type { BufferPosition } from "./positions.ts"
import { pressClickChain, type ClickChain } from "./pressClickChain.ts"
import { selectionRowSpans } from "./selectionRowSpans.ts"
import { selectionTextOf } from "./selectionTextOf.ts"
import { findWordBounds } from "./words.ts"

/** What an emulator of 20 columns has after this output. */
async function print(output: string) {
  const terminal = new xterm.Terminal({ cols: 20, rows: 6, allowProposedApi: true })
  terminal.loadAddon(new UnicodeGraphemesAddon())
  // A bare line feed would move down without going back to the first column. The buffer is read
  // only after the write callback, because writing is asynchronous.
  await new Promise<void>((resolve) => terminal.write(output.replaceAll("\n", "\r\n"), resolve))
  return terminal.buffer.active
}

const at = (absoluteRow: number, col: number): BufferPosition => ({ absoluteRow, col })

// The last case leaves column 19 empty, as the wide character needs two cells; that blank must not
// be copied.
it.each([
  {
    of: "accents, joined emoji and flags",
    output: "cafe\u0301 👨‍👩‍👧 🇫🇷 ok",
    text: "cafe\u0301 👨‍👩‍👧 🇫🇷 ok"
  },
  { of: "wide characters, each once", output: "漢字 kanji", text: "漢字 kanji" },
  {
    of: "lines, without the blanks after them",
    output: "one  \n\n\ttwo",
    text: "one\n\n        two"
  },
  {
    of: "a wrapped line as one",
    output: "/home/nora/a long name/notes.md",
    text: "/home/nora/a long name/notes.md"
  },
  {
    of: "a line wrapped before a wide character that did not fit",
    output: "1234567890123456789漢字",
    text: "1234567890123456789漢字"
  }
])("copies $of", async ({ output, text }) => {
  const buffer = await print(output)
  // Covers the first three rows whole. The unused ones add line breaks at the end, which `trimEnd`
  // removes before comparing.
  const [start, end] = [at(0, 0), at(2, 19)]
  expect(selectionTextOf(buffer, start, end).trimEnd()).toBe(text)
  // Swapped ends must give the same text.
  expect(selectionTextOf(buffer, end, start).trimEnd()).toBe(text)
})

it("selects more with each press on a cell, until a pause, another cell or the end of the chain", () => {
  let chain: ClickChain | null = null
  const press = (now: number, col = 3) => {
    const pressed = pressClickChain(chain, { col, row: 1 }, now)
    chain = pressed.chain
    return pressed.granularity
  }
  // The press at 400 ends the chain, so 500 begins anew. The one at 1200 comes 600 ms after the
  // last, over the limit of 500.
  expect([0, 200, 400, 500, 600, 1200].map((now) => press(now))).toEqual([
    "char",
    "word",
    "line",
    "char",
    "word",
    "char"
  ])
  // 1300 is 100 ms after the press at 1200 and continues its chain; column 4 is another cell and
  // starts over.
  expect([press(1300), press(1350, 4)]).toEqual(["word", "char"])
})

describe("a drag", () => {
  const output = "see (src/été.ts) now\nand then this"
  it.each([
    { mode: "char", from: at(0, 2), to: at(1, 2), text: "e (src/été.ts) now\nand" },
    { mode: "word", from: at(0, 7), to: at(0, 7), text: "src/été.ts" },
    { mode: "word", from: at(0, 7), to: at(1, 5), text: "src/été.ts) now\nand then" },
    { mode: "word", from: at(1, 5), to: at(0, 18), text: "now\nand then" },
    { mode: "line", from: at(1, 5), to: at(0, 18), text: output }
  ] as const)("by $mode from $from to $to", async ({ mode, from, to, text }) => {
    const buffer = await print(output)
    // Worked out for all modes, though only "word" uses it. At column 7 it is columns 5 to 14,
    // without the brackets.
    const anchorWord = findWordBounds(buffer.getLine(from.absoluteRow)!, from.col)
    const { start, end } = extendRange({ mode, anchor: from, anchorWord }, to, buffer)
    expect(selectionTextOf(buffer, start, end)).toBe(text)
  })
})

it("paints only what can be seen", () => {
  const range = { start: at(3, 5), end: at(6, 30) }
  // Row 3 is above the view, so its start column 5 plays no part, and the end column 30 is cut to
  // 19, the last of 20.
  expect(selectionRowSpans(range, 4, 10, 20)).toEqual([
    { row: 0, start: 0, end: 19 },
    { row: 1, start: 0, end: 19 },
    { row: 2, start: 0, end: 19 }
  ])
  // The view begins at row 7, just below the selection's last row.
  expect(selectionRowSpans(range, 7, 10, 20)).toEqual([])
})

it.each([
  { output: "see http://a.example/b_(c)).", links: ["http://a.example/b_(c)"] },
  {
    output: "漢 https://a.example, 'http://b.example/?q=1'!",
    links: ["https://a.example", "http://b.example/?q=1"]
  },
  { output: "https:// and file:///etc", links: undefined }
])("finds the addresses in $output", async ({ output, links }) => {
  const buffer = await print(output)
  expect(findUrls(buffer, 0)?.map(({ text }) => text)).toEqual(links)
})

it("finds a wrapped address from each of its rows", async () => {
  const buffer = await print("漢 https://example.com/a/long/way")
  const [link] = findUrls(buffer, 1)!
  // Counted from 0. The address has 30 characters: the wide one and a blank fill columns 0 to 2,
  // so 17 fit in columns 3 to 19 and 13 go on to columns 0 to 12 of the next row.
  expect(link?.range).toEqual({ start: { x: 3, y: 0 }, end: { x: 12, y: 1 } })
  expect(findUrls(buffer, 0)?.[0]).toMatchObject({ text: link?.text, range: link?.range })
})
