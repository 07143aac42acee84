/*
 * Checks the parsing helpers on both well-formed and malformed input.
 */
import { expect, it } from "vitest"
import { anchorsOf, resolvePartPath, unescapeXml } from "./packageParts.ts"

it("reads references, paths and texts as the format writes them", () => {
  // The lower-case a1 and the unfinished A1: are no references and drop out without an error.
  expect(anchorsOf("S", "$A$1:$B$2  D4 a1 A1:")).toEqual([
    { sheetName: "S", startRow: 0, startColumn: 0, endRow: 1, endColumn: 1 },
    { sheetName: "S", startRow: 3, startColumn: 3, endRow: 3, endColumn: 3 }
  ])
  // An entity that XML doesn't define and a code point past U+10FFFF stay as written.
  expect([
    resolvePartPath("xl/worksheets/", "../drawings/drawing1.xml"),
    resolvePartPath("xl/worksheets/", "/xl/media/image1.png"),
    unescapeXml("&#x41;&#66;&lt;&nbsp;&#x110000;")
  ]).toEqual(["xl/drawings/drawing1.xml", "xl/media/image1.png", "AB<&nbsp;&#x110000;"])
})
