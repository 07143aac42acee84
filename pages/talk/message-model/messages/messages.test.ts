/*
 * Pins down how sources are numbered, how a call's arguments are flattened and how file links are
 * escaped.
 */
import { expect, it } from "vitest"
import { collectScalarArguments } from "./collectScalarArguments.ts"
import { findReference } from "./findReference.ts"
import { serializeFileReferenceMarkdownLink } from "./referenceMarkdown.ts"

it("counts a source once, whatever its id is written as", () => {
  const [first, again, second] = [1, "1", 2].map((id) => ({ id, title: `Source ${id}` }))
  const references = [first, again, second].filter((reference) => reference !== undefined)
  expect(findReference(references, "2")).toEqual({ reference: second, index: 1 })
  expect(findReference(references, 3)).toBeUndefined()
  expect(findReference(references, null)).toBeUndefined()
})

// Zero and false stay because their text isn't empty, while blank text and lists drop out. The
// walk reaches `deep.a.b.c.d` at depth 4, where a further record is no longer entered.
it("reads what a call's arguments say, down to a few levels", () => {
  const deep = { a: { b: { c: { d: { e: { f: "too deep" } } } } } }
  expect(
    collectScalarArguments({ a: { b: "  x " }, count: 0, isNew: false, no: " ", list: ["y"], deep })
  ).toEqual([
    ["a.b", "x"],
    ["count", "0"],
    ["isNew", "false"]
  ])
})

// Just control characters, spaces, angle brackets and backslashes are encoded in the address, so
// é, parentheses and an existing %20 stay as written.
it.each([
  { label: "a[b]", url: "/files/plan 1.pdf", link: String.raw`[a\[b\]](</files/plan%201.pdf>)` },
  { label: String.raw`a\b`, url: "/x>y\\z", link: String.raw`[a\\b](</x%3Ey%5Cz>)` },
  { label: "é", url: "/é?a=(b)&c=%20", link: "[é](</é?a=(b)&c=%20>)" }
])("links $url", ({ label, url, link }) => {
  expect(serializeFileReferenceMarkdownLink(label, url)).toBe(link)
})
