/*
 * Tests the helpers behind the diffs: marking the lines of a patch, finding a common folder, and
 * building a diff from single blocks or whole texts. The tests of `toFileDiff` start from raw
 * operations, which `toFileOperationDisplay` converts first.
 */
import { expect, it } from "vitest"
import { toFileOperationDisplay } from "../activities/toFileOperationDisplay.ts"
import { getFileDiffBasePath } from "./getFileDiffBasePath.ts"
import { patchLines } from "./patchLines.ts"
import { toFileDiff } from "./toFileDiff.ts"

// Only a last line without a break gets the notice. A break within an entry starts another marked
// line: "one\ntwo\n" becomes "+one" and "+two".
it.each([
  [["a", "b"], "+a\n+b\n\\ No newline at end of file\n"],
  [["a\n", "b\n"], "+a\n+b\n"],
  [["a\r\n", "one\ntwo\n"], "+a\r\n+one\n+two\n"],
  [[], ""]
])("marks the lines %j of a patch", (lines, patch) => {
  expect(patchLines("+", lines)).toBe(patch)
})

// Whole folder names are compared, and the last part of a path is never a folder: "src/app" and
// "src/app/one.txt" share only "src/".
it.each([
  [["src/app/one.txt", "src/app/two.txt"], "src/app/"],
  [["src/one.txt", "lib/two.txt"], ""],
  [["C:\\work\\one.txt", "C:\\work\\two.txt"], "C:\\work\\"],
  [["/x/one", "/y/two"], "/"],
  [["src/one.txt", "src/one.txt"], "src/"],
  [["src/app", "src/app/one.txt"], "src/"],
  [["app", "app/one.txt"], ""],
  [["src/one.txt"], ""],
  [[], ""]
])("finds the folder of %j", (paths, folder) => {
  expect(getFileDiffBasePath(paths)).toBe(folder)
})

it("shows lines of which no file is known at their places, whatever they look like", () => {
  const change = toFileDiff(
    toFileOperationDisplay({
      type: "replace_preview",
      uri: "file:///orders.sql",
      blocks: [
        { oldStartLine: 7, oldLines: ["-- old", "x"], newStartLine: 7, newLines: ["++ new", "x"] },
        { oldStartLine: 20, oldLines: [], newStartLine: 20, newLines: ["@@ y"] }
      ]
    })
  )
  // "x" ends both sides of the first block, so it stands in both lists. The second block has no
  // old lines; a patch then names the line before, so 20 becomes 19.
  expect(change).toMatchObject({
    hasLineNumbers: true,
    diff: {
      name: "orders.sql",
      deletionLines: ["-- old\n", "x\n"],
      additionLines: ["++ new\n", "x\n", "@@ y\n"],
      hunks: [
        { deletionStart: 7, additionStart: 7 },
        { deletionStart: 19, additionStart: 20 }
      ]
    }
  })
})

it("shows a long file that was written anew without comparing for long", () => {
  const [search = "", replace = ""] = ["old", "new"].map((word) =>
    Array.from({ length: 20_000 }, (_, row) => `${word} ${row}`).join("\n")
  )
  const change = toFileDiff(
    toFileOperationDisplay({
      type: "replace",
      uri: "file:///orders.csv",
      fileContentBefore: `first\n${search}`,
      blocks: [{ search, replace }]
    })
  )
  // The two blocks have no line in common, so all 20,000 lines must appear as removed and as
  // added, in a single hunk.
  expect(change?.diff.hunks).toMatchObject([{ deletionLines: 20_000, additionLines: 20_000 }])
})
