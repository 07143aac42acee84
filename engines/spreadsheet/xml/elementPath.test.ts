/*
 * Checks that a path of open elements grows as elements are entered, can be compared as a whole or
 * by its beginning, and refuses to close an element that does not fit.
 */
import { expect, it } from "vitest"
import {
  type ElementPath,
  elementPathMatches,
  elementPathStartsWith,
  enterElement,
  leaveElement
} from "./elementPath.ts"

const anElement = (localName: string, namespaceUri = "urn:main") => ({
  name: `x:${localName}`,
  localName,
  namespaceUri
})

it("knows where an event stands", () => {
  const path: ElementPath = []
  enterElement(path, anElement("sheetData"))
  enterElement(path, anElement("row", "urn:other"))
  expect(elementPathMatches(path, ["sheetData", "row"])).toBe(true)
  expect(elementPathMatches(path, ["sheetData", "row"], "urn:main")).toBe(false)
  expect(elementPathMatches(path, ["sheetData"])).toBe(false)
  expect(elementPathStartsWith(path, ["sheetData"], "urn:main")).toBe(true)
  expect(elementPathStartsWith(path, ["sheetData", "row", "c"])).toBe(false)
  // The last open element is a row of urn:other, so an end with the same local name in urn:main
  // does not close it.
  expect(() => leaveElement(path, anElement("row"))).toThrow(
    "Unbalanced OOXML element path at x:row."
  )
})
