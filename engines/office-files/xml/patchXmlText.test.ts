/*
 * Pins down how tags are edited as text: where a tag ends, which characters an edit may touch, how
 * replacements are ordered, and which input throws.
 */
import { describe, expect, it } from "vitest"
import {
  applyXmlReplacements,
  escapeXmlAttributeValue,
  findXmlTagEnd,
  parseXmlClosingTag,
  setXmlTagAttributes
} from "./patchXmlText.ts"

/**
 * Without an `end` it is an insertion, which replaces nothing.
 */
const at = (start: number, xml: string, end = start) => ({ start, end, xml })

describe("changing XML in place", () => {
  it("leaves everything else of a tag as it was written", () => {
    // A changed attribute is rewritten from its name on, so the two blanks before `s` survive, but
    // its inner spacing doesn't.
    expect(setXmlTagAttributes(`<x:c r='A1'  s = "3"/>`, { s: 4, t: "<b>" })).toBe(
      `<x:c r='A1'  s="4" t="&lt;b&gt;"/>`
    )
    // Removal takes the white space before the attribute along; removing the absent `q` does
    // nothing.
    expect(setXmlTagAttributes(`<c r="A1" s="3" >`, { s: null, q: null })).toBe(`<c r="A1" >`)
  })

  it("finds the end of a tag behind quotes, and that of a comment", () => {
    expect(findXmlTagEnd(`<a b="x>y">z`)).toBe(11)
    expect(findXmlTagEnd("<!-- a > b -->z")).toBe(14)
    expect(findXmlTagEnd(`<a b="x>`)).toBe(-1)
  })

  it("puts the last of several insertions first, and refuses overlaps", () => {
    // "B" replaces the "b" and, ending later, stays behind both insertions at 1.
    expect(applyXmlReplacements("abc", [at(1, "1"), at(1, "2"), at(1, "B", 2)])).toBe("a21Bc")
    expect(() => applyXmlReplacements("abc", [at(0, "", 2), at(1, "", 3)])).toThrow(
      "XML replacements must be valid and non-overlapping."
    )
  })

  it.each([
    ["<a>", "Expected an XML closing tag."],
    ["</!a>", "Malformed XML closing tag name."],
    ["</a >b", "Malformed XML closing tag."]
  ])("refuses %s", (tag, message) => {
    expect(parseXmlClosingTag("</ x:a >")).toBe("x:a")
    expect(() => parseXmlClosingTag(tag)).toThrow(message)
  })

  it("refuses half of a character", () => {
    expect(escapeXmlAttributeValue('a "b" & 🧀\n')).toBe("a &quot;b&quot; &amp; 🧀&#10;")
    // A lone surrogate.
    expect(() => escapeXmlAttributeValue("\uD83E")).toThrow("well-formed")
  })
})
