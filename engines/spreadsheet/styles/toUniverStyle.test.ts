/*
 * Pins down what single members of a source style become for the grid, mostly one member per row.
 * Rows that expect an empty object cover values that must add nothing.
 */
import { expect, it } from "vitest"
import { toUniverStyle } from "./toUniverStyle.ts"

const argb = (hex: string) => ({ argb: `FF${hex}` })

// Light grey lets a quarter of the red through over white: green is 0 * 0.25 + 255 * 0.75 = 191,
// or BF. The bracketed text within quotes has to survive.
it.each([
  { style: { numberFormat: "GENERAL" }, expected: {} },
  {
    style: { numberFormat: '[ENG][$-409]d-mmm;[Red][>5]"[ENG]"' },
    expected: { n: { pattern: '[$-409]d-mmm;[Red][>5]"[ENG]"' } }
  },
  { style: { fill: { pattern: "none", foreground: argb("FF0000") } }, expected: {} },
  {
    style: { fill: { pattern: "lightGray", foreground: argb("FF0000") } },
    expected: { bg: { rgb: "#FFBFBF" } }
  },
  {
    style: { fill: { stops: [argb("000000"), argb("FFFFFF")] } },
    expected: { bg: { rgb: "#808080" } }
  },
  { style: { font: { underline: "double" as const } }, expected: { ul: { s: 1, t: 10 } } },
  { style: { font: { bold: false, underline: "none" as const } }, expected: {} },
  { style: { alignment: { textRotation: 45 } }, expected: { tr: { a: -45 } } },
  { style: { alignment: { textRotation: 180 } }, expected: { tr: { a: 90 } } },
  { style: { alignment: { textRotation: 255 } }, expected: { tr: { a: 0, v: 1 } } }
])("draws $style", ({ style, expected }) => {
  expect(toUniverStyle(style, { theme: [] })).toEqual(expected)
})
