/*
 * Checks how a flat list of entries becomes a tree, and how a relative link is resolved against
 * the folder of its document.
 */
import { expect, it } from "vitest"
import { buildFileNavigation, type FileNavigationEntry } from "./fileNavigation.ts"
import { resolveRelativePathSegments } from "./resolveRelativePathSegments.ts"

const anEntry = (
  type: FileNavigationEntry["type"],
  path: string,
  label = path
): FileNavigationEntry => ({
  type,
  label,
  path: path.split("/").filter(Boolean),
  absolutePath: path,
  description: null,
  managedBy: null,
  readOnly: false,
  updatedAt: null
})

it("hangs each entry under the nearest folder that is there, and takes the first of two", () => {
  // Children stand before their folders here, so the order must come from depth. No entry exists
  // for a/b or a/b/c, so "Deep" climbs to a; "Below a file" passes over a/x, which is a file.
  const navigation = buildFileNavigation([
    anEntry("file", "a/b/c/deep", "Deep"),
    anEntry("file", "a/x", "File 10"),
    anEntry("file", "a/x", "Twice"),
    anEntry("file", "a/x/below", "Below a file"),
    anEntry("file", "a/y", "File 9"),
    anEntry("page", "a", "Topic"),
    anEntry("file", "gone/z", "Without a folder"),
    anEntry("root", "")
  ])
  const [topic, other] = navigation!.root.children
  expect([topic?.entry.label, other?.entry.label]).toEqual(["Topic", "Without a folder"])
  // "Twice" lost a/x to "File 10", and numbers are compared as numbers, so 9 precedes 10.
  expect(topic?.children.map(({ entry }) => entry.label)).toEqual([
    "Below a file",
    "Deep",
    "File 9",
    "File 10"
  ])
  expect(buildFileNavigation([anEntry("file", "a")])).toBeNull()
})

// From dairy one step up reaches the root, and a second has nothing left to leave.
it.each([
  ["./b.md", ["dairy", "b.md"]],
  ["../a%20b.md", ["a b.md"]],
  ["../../b.md", null],
  ["%2E%2E/b.md", null],
  ["x%2Fb.md", null],
  ["%", null]
])("leads %s from the folder of its document to %s", (relativePath, segments) => {
  expect(resolveRelativePathSegments({ baseSegments: ["dairy"], relativePath })).toEqual(segments)
})
