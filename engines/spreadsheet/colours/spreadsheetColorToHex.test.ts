/*
 * Checks which way of naming a colour wins, how a tint moves its lightness, and when nothing comes
 * back.
 */
import { expect, it } from "vitest"
import { spreadsheetColorToHex } from "./spreadsheetColorToHex.ts"

const theme = ["#FFFFFF", "#000000", "#E7E6E6", "#44546A", "#4472C4"]

// Seven digits are neither RGB nor ARGB, so the third case falls through to theme colour 4.
it.each([
  { color: { argb: "FF00b050" }, hex: "#00B050" },
  { color: { argb: "00B050" }, hex: "#00B050" },
  { color: { argb: "F00B050", theme: 4 }, hex: "#4472C4" },
  { color: { theme: 4, tint: 0.3999755851924192 }, hex: "#8FAADC" },
  { color: { theme: 4, tint: -0.25 }, hex: "#2F5597" },
  { color: { theme: 4, tint: 1.5 }, hex: "#4472C4" },
  { color: { theme: 99 }, hex: undefined },
  { color: { indexed: 10 }, hex: "#FF0000" },
  { color: { indexed: 2 }, hex: "#123456" },
  { color: { indexed: 81 }, hex: undefined },
  { color: {}, hex: undefined }
])("resolves $color", ({ color, hex }) => {
  // Index 2 is found here; 10 lies past the end and falls back to the default colours.
  const indexed = [undefined, undefined, "#123456"]
  expect(spreadsheetColorToHex(color, { theme, indexed })).toBe(hex)
})
