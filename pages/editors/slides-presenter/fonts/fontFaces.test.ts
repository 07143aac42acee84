/*
 * Pins down how font rules are collected from drawings, read, narrowed to characters and matched
 * with the texts that use them, along with the decoding of XML references.
 */
import { expect, it } from "vitest"
import {
  addMissingFontFaces,
  decodeXmlText,
  fontFaceWithUnicodeRange,
  readDrawnFonts,
  readFontFaceSources
} from "./fontFaces.ts"

const sans = `@font-face{font-family:"deck-Sans";src:url(data:font/woff2;base64,AA) format("woff2");font-weight:700}`
const serif = `@font-face{font-family:"deck-Serif";src:url(data:font/woff2;base64,BB)}`

it("collects the rules of all drawings, each once", () => {
  const first = addMissingFontFaces({ css: "", installed: [] }, `<svg><style>${sans}</style></svg>`)
  // `toBe` asks for the very same object, so a caller can tell by reference that nothing was
  // added.
  expect(addMissingFontFaces(first, `<svg><style>${sans}</style></svg>`)).toBe(first)
  expect(addMissingFontFaces(first, `<svg><style>${sans}${serif}</style></svg>`).css).toBe(
    `${sans}\n${serif}`
  )
})

// The rule without a source is dropped, a missing style or weight becomes "normal", and the family
// keeps its quotes.
it("reads what a page needs to load them", () => {
  expect(readFontFaceSources(`${sans}${serif}@font-face{font-family:"no source"}`)).toEqual([
    {
      family: '"deck-Sans"',
      source: 'url(data:font/woff2;base64,AA) format("woff2")',
      descriptors: { style: "normal", weight: "700" }
    },
    {
      family: '"deck-Serif"',
      source: "url(data:font/woff2;base64,BB)",
      descriptors: { style: "normal", weight: "normal" }
    }
  ])
})

it("names the fonts that texts are drawn in, but none of the system", () => {
  // The first two name the same family once references, quotes and the fallback are gone, so they
  // count as one font. No rule in the drawing declares "serif".
  const texts = ["&quot;deck-Sans&quot;, serif", "deck-Sans", "serif"].map(
    (family) => `<text x="1" font-family="${family}" font-style="italic" font-weight="400">a</text>`
  )
  const drawing = `<style>${sans}</style>${texts.join("")}`
  expect(readDrawnFonts(drawing)).toEqual([{ family: "deck-Sans", style: "italic", weight: "400" }])
})

// 65 to 67 join into 41-43 in hexadecimal, and 69 stands alone as 45. A rule with its own range,
// or without a closing brace, comes back unchanged.
it.each([
  ["@font-face{src:a}", "@font-face{src:a;unicode-range:U+41-43,U+45;}"],
  ["@font-face{src:a; }", "@font-face{src:a;unicode-range:U+41-43,U+45;}"],
  ["@font-face{unicode-range:U+1}", "@font-face{unicode-range:U+1}"],
  ["@font-face{src:a", "@font-face{src:a"]
])("narrows %s to some characters", (rule, narrowed) => {
  expect(fontFaceWithUnicodeRange(rule, [65, 66, 67, 69])).toBe(narrowed)
})

// The result is not decoded again, names match in either case, unknown names stay as written, and
// a number beyond Unicode becomes the replacement character.
it.each([
  ["&amp;lt; &LT; &#x41;&#X42;&#67;", "&lt; < ABC"],
  ["&nbsp; &#99999999;", "&nbsp; \u{FFFD}"]
])("decodes %s once", (text, decoded) => {
  expect(decodeXmlText(text)).toBe(decoded)
})
