/*
 * Checks how typed text becomes a search, and how matches on whole paths become tree rows with
 * marked names.
 */
import { expect, it } from "vitest"
import { nameMatchTree } from "./nameMatchTree.ts"
import { parseFilesSearch } from "./parseFilesSearch.ts"

it.each([
  { input: "", search: { _tag: "None" } },
  { input: "?", search: { _tag: "None" } },
  { input: "?  ", search: { _tag: "None" } },
  { input: "?  word ", search: { _tag: "Content", text: "  word " } },
  { input: "  plan ", search: { _tag: "Name", text: "plan" } }
])("reads $input", ({ input, search }) => {
  expect(parseFilesSearch(input)).toEqual(search)
})

it("marks what matches in each row, also across a slash", () => {
  // Offsets count from the start of the whole path. In the second path, 4 to 9 covers "src/a", so
  // "lib" gets no mark and "a" is marked from 0 to 1 within its own name.
  const tree = nameMatchTree([
    { path: "src/a.txt", start: 0, end: 5 },
    { path: "lib/src/a.txt", start: 4, end: 9 }
  ])
  expect(tree.folders).toEqual(["src", "lib", "lib/src"])
  expect(tree.files).toEqual(["src/a.txt", "lib/src/a.txt"])
  expect([...tree.highlightedRanges]).toEqual([
    ["src", { start: 0, end: 3 }],
    ["src/a.txt", { start: 0, end: 1 }],
    ["lib/src", { start: 0, end: 3 }],
    ["lib/src/a.txt", { start: 0, end: 1 }]
  ])
})
