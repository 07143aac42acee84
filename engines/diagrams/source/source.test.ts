/*
 * Pins down what becomes of a source around the drawing itself: the text and settings left once
 * front matter and directives are off, the blanks trimmed from a table, the words of a radar
 * diagram, how light a colour is, and which link addresses are kept. Tests share no state; the
 * arrays for positions and edits are made inside a test and filled by the function it calls.
 */
import { expect, it } from "vitest"
import { readRadarTokens } from "../kinds/radar/radarTokens.ts"
import { blankAddress, sanitizeDiagramUrl } from "../svg/sanitizeDiagramUrl.ts"
import { parseColorBrightness } from "./parseColorBrightness.ts"
import { prepareDiagramSource } from "./prepareDiagramSource.ts"
import type { PositionMap, SourceEdit } from "./SourceEdit.ts"
import { SourceScanner } from "./SourceScanner.ts"
import { trimCsvBody } from "./trimCsvBody.ts"

it("takes what stands around a diagram off its source", () => {
  const positions: PositionMap = []
  const source =
    '---\ntitle: 12\nconfig: { gantt: { displayMode: a, x: 1 } }\ndisplayMode: compact\n---\ngantt\n%% no\n%%{init: { "pie": { textPosition: 0.5 } }}%%\nA <b class="x">'
  const prepared = prepareDiagramSource(source, positions)
  // The front matter takes five lines, hence the offset. The comment and the directive each leave
  // an empty line, so later lines keep their place. The outer displayMode wins over the one in
  // config, while x beside it survives.
  expect(prepared).toMatchObject({
    title: "12",
    lineOffset: 5,
    text: "gantt\n\n\nA <b class='x'>",
    config: { gantt: { displayMode: "compact", x: 1 }, pie: { textPosition: 0.5 } }
  })
  expect(positions).toHaveLength(2)
})

it.each([
  ['>a <b class="x"', '>a <b class="x"'],
  ["---\n- 1\n---\npie", "pie"],
  ["\n  \n---\ntitle: T\n---\npie", "pie"]
])("reads %j", (source, text) => {
  expect(prepareDiagramSource(source).text).toBe(text)
})

it("sets nothing on what all records inherit", () => {
  prepareDiagramSource(
    "---\nconfig: { __proto__: { polluted: 1 }, constructor: { prototype: { polluted: 1 } } }\n---\npie"
  )
  // A fresh object would show the key if merging the settings had written to Object.prototype.
  expect(({} as { polluted?: unknown }).polluted).toBeUndefined()
  expect(() => prepareDiagramSource("---\n: [\n---\npie")).toThrow(
    "Front matter is not valid YAML. "
  )
})

it("takes out the blanks that mean nothing in a table", () => {
  const edits: SourceEdit[] = []
  expect(trimCsvBody('  a , b  \n  ,c\n "x  \n  y" , z  ', edits)).toBe(
    'a , b\n  ,c\n"x  \n  y" , z'
  )
  // Offsets count in the untrimmed text, and the end is exclusive. The blanks at 10 and 11 have no
  // edit because a comma follows them, those from 18 on because they stand in quotes.
  expect(edits).toEqual([
    [0, 2, 0],
    [7, 9, 0],
    [15, 16, 0],
    [29, 31, 0]
  ])
})

const read = (text: string) =>
  readRadarTokens(new SourceScanner(text)).map((token) => `${token.type} ${token.text}`)

it("tells the words of a radar diagram apart", () => {
  expect(read("radar-beta: 1.5 07 polygon true axis-1")).toEqual([
    "word radar-beta:",
    "number 1.5",
    "number 0",
    "number 7",
    "graticule polygon",
    "boolean true",
    "name axis-1"
  ])
})

it.each([
  ["black", 0, 1],
  ["#fff", 1, 1],
  ["LightGrey", 0xd3 / 255, 1],
  ["yellow", 0.96, 1],
  ["#000d", 0, 221 / 255],
  ["hsl(0 0% 50% / 0.5)", 0.5, 0.5],
  ["rgb(100%, 100%, 100%)", 1, 1]
])("knows how light %s is", (color, brightness, alpha) => {
  const [found, opacity] = parseColorBrightness(color)!
  // Without a precision, closeTo accepts a difference below 0.005.
  expect([found, opacity]).toEqual([expect.closeTo(brightness), expect.closeTo(alpha)])
})

it.each([
  ["", blankAddress],
  [" javascript:alert(1)", blankAddress],
  ["java\u0000script:alert(1)", blankAddress],
  ["java%73cript:alert(1)", blankAddress],
  ["&#106;avascript:alert(1)", blankAddress],
  ["data:text/html,x", blankAddress],
  ["./a", "./a"],
  ["mailto:a@b.example", "mailto:a@b.example"],
  ["HTTPS://A.Example/B", "https://a.example/B"]
])("makes %j safe", (address, safe) => {
  expect(sanitizeDiagramUrl(address)).toBe(safe)
})
