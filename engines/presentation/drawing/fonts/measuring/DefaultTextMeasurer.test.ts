/*
 * Checks the widths that are estimated without a font file: against a real font, between narrow
 * and wide letters, and for bold and East Asian text.
 */
import { expect, it } from "vitest"
import { googleFont, parseFont } from "../fixtures/readFonts.ts"
import { DefaultTextMeasurer } from "./DefaultTextMeasurer.ts"

const measurer = new DefaultTextMeasurer()
/**
 * 75 points are 100 pixels, so a result reads as percent of the font size: four full-width
 * characters give 400.
 */
const widthOf = (text: string, family?: string, bold = false) =>
  measurer.measureTextWidth(text, 75, bold, family)

it("comes near the real widths without a font file", async () => {
  const carlito = await parseFont(googleFont("Carlito_400Regular"))
  const text = "Průměr: naïve façades – 2026, «цена» 1.250 €"
  // One digit of precision allows the ratio to be off by less than 0.05.
  expect(widthOf(text, "Calibri") / carlito.advanceWidth(text, 100)).toBeCloseTo(1, 1)
})

it("tells narrow letters from wide ones in a font that it doesn't know", () => {
  expect(widthOf("illi")).toBeLessThan(widthOf("aoea"))
  expect(widthOf("中文한글")).toBe(400)
})

it("widens bold text, but not Chinese, Japanese and Korean", () => {
  expect(widthOf("bold", "Arial", true)).toBeGreaterThan(widthOf("bold", "Arial"))
  expect(widthOf("中文한글", "Arial", true)).toBe(widthOf("中文한글", "Arial"))
  // A pair of units is one character.
  expect(widthOf("𠀀", "Arial")).toBe(100)
})
