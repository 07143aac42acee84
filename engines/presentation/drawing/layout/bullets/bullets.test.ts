/*
 * Pins down what bullets show and how they look: numbers carried on through a list, numbers
 * written out by scheme, and a bullet's size and font. The tables feed the functions directly.
 * Order matters in the list cases, whose paragraphs pass one after another through a shared map.
 */
import { expect, it } from "vitest"
import type { TextBullet } from "../../../reading/text/TextBody.ts"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import { aParagraph } from "../fixtures/aTextBody.ts"
import { resolveBulletFont, resolveBulletSizePt } from "./bulletStyle.ts"
import { formatAutoNum } from "./formatAutoNum.ts"
import { resolveBulletText } from "./resolveBulletText.ts"

const number = (startAt = 1, scheme = "arabicPeriod"): TextBullet => ({
  type: "autoNum",
  scheme,
  startAt
})
const item = (level = 0, bullet: TextBullet | null = number(), text = "x") =>
  aParagraph(text, { level, bullet })

// An empty paragraph neither counts nor ends a list. An item at level 0 drops the open list at
// level 1, which then begins at 1 again.
it.each([
  {
    when: "an empty paragraph stands between",
    list: [item(), item(0, number(), ""), item()],
    texts: ["1.", null, "2."]
  },
  {
    when: "deeper items stand between",
    list: [item(), item(), item(1), item(), item(1)],
    texts: ["1.", "2.", "1.", "3.", "1."]
  },
  {
    when: "other text stands between",
    list: [item(), item(0, null), item()],
    texts: ["1.", null, "1."]
  },
  {
    when: "another number begins",
    list: [item(), item(0, number(5)), item(0, number(5))],
    texts: ["1.", "5.", "6."]
  },
  {
    when: "another scheme begins",
    list: [item(), item(0, number(1, "alphaLcParenR"))],
    texts: ["1.", "a)"]
  },
  {
    when: "signs stand in a font of signs",
    list: [aParagraph("x", { bullet: { type: "char", char: "ü" }, bulletFont: "Wingdings" })],
    texts: ["✓"]
  },
  {
    when: "nobody knows what a font's sign looks like",
    list: [aParagraph("x", { bullet: { type: "char", char: "\uf0a7" }, bulletFont: "Our Signs" })],
    texts: ["•"]
  }
])("numbers a list when $when", ({ list, texts }) => {
  // The open lists live in this map, so a case needs one for all its paragraphs and shares it with
  // no other case.
  const lists = new Map()
  expect(
    list.map((paragraph) => resolveBulletText(paragraph, lists, createRendererContext()))
  ).toEqual(texts)
})

// 28 is index 27: 27 % 26 picks b, and one full round of the alphabet doubles it. A Roman zero
// leaves just the sign behind it. "constructor" must not be found on the table's prototype.
it.each([
  ["arabicParenR", 3, "3)"],
  ["arabicPlain", 10, "10"],
  ["romanLcPeriod", 14, "xiv."],
  ["romanUcPeriod", 4000, "MMMM."],
  ["romanUcPeriod", 0, "."],
  ["alphaUcParenR", 26, "Z)"],
  ["alphaLcPeriod", 28, "bb."],
  ["ea1ChsPeriod", 1, ""],
  ["constructor", 1, ""]
])("writes %s of %i as %s", (scheme, index, text) => {
  expect(formatAutoNum(scheme, index)).toBe(text)
})

it.each([
  { given: { bulletSizePts: 2400 }, size: 24 },
  { given: { bulletSizePct: 50_000 }, size: 10 },
  { given: {}, size: 20 },
  { given: { bulletFont: "Wingdings", bullet: { type: "char", char: "n" } }, size: 16 },
  { given: { bulletFont: "Wingdings", bullet: { type: "char", char: "constructor" } }, size: 20 }
] as const)("takes a bullet's size from the file, else from its text: $size", ({ given, size }) => {
  // For text of 20 points, 50_000 means half, and the black square's 0.8 gives 16.
  expect(resolveBulletSizePt(aParagraph("x", given).properties, 20)).toBe(size)
})

it.each([
  ["•", "Lato"],
  ["→", "Lato"],
  ["➢", "Arial"]
])("draws %s of a web font in %s", (char, font) => {
  const { properties } = aParagraph("x", { bulletFont: "Lato" })
  // → lies past the first sign but is one of the exceptions; ➢ isn't, so Arial steps in.
  expect(resolveBulletFont(properties, char, "Calibri")).toBe(font)
})
