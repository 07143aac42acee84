/*
 * Checks both readers of the listings against one small workspace in which some folders have been
 * read and others have not. The names tell known from unknown: only what a read listing rules out
 * counts as missing.
 */
import { expect, it } from "vitest"
import type { FolderEntry } from "#shared/desktop/modules/index.ts"
import { collectLoadedEntries, isKnownMissing, type Listings } from "./listings.ts"

const entry = (
  path: string,
  kind: FolderEntry["kind"],
  targetKind?: FolderEntry["targetKind"]
) => ({
  name: path.slice(path.lastIndexOf("/") + 1),
  path,
  kind,
  ...(targetKind && { targetKind })
})

/**
 * `closed` has no listing of its own, so nothing can be said about what is in it. `link` has one
 * like any folder, while `broken` is a link that leads nowhere.
 */
const listings: Listings = new Map([
  [
    ".",
    [
      entry("src", "directory"),
      entry("closed", "directory"),
      entry("link", "symlink", "directory"),
      entry("broken", "symlink", "unavailable"),
      entry("a.txt", "file")
    ]
  ],
  ["src", [entry("src/b.ts", "file")]],
  ["link", [entry("link/c.ts", "file")]]
])

it("collects what is known, folder by folder", () => {
  const paths = collectLoadedEntries(".", listings).map(({ path }) => path)
  // What is in a folder comes right after it, before its next sibling. `closed` adds only itself,
  // as there is no listing to go into.
  const inFolders = ["src", "src/b.ts", "closed", "link", "link/c.ts"]
  expect(paths).toEqual([...inFolders, "broken", "a.txt"])
})

// `a.txt/b` is missing because a file holds nothing, and `gone/a` because the root listing has no
// `gone`. Under `closed` and `broken` there is no proof, so the answer is false.
it.each([
  ["src/b.ts", false],
  ["src/gone.ts", true],
  ["link/gone.ts", true],
  ["closed/maybe.ts", false],
  ["broken/maybe.ts", false],
  ["a.txt/b", true],
  ["gone/a", true]
])("knows whether %s is missing: %s", (path, isMissing) => {
  expect(isKnownMissing(path, listings)).toBe(isMissing)
})
