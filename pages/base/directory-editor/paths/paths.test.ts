/*
 * Checks the path rules, from the text of a single path up to the suggestion of new names. The
 * checks of pending entries share one list of files and one context, and go through
 * `validatePendingTreeEntry`, which leads to the separate rules for files and directories.
 */
import { expect, it } from "vitest"
import { getSuggestedEditorPath } from "./getSuggestedEditorPath.ts"
import { createDirectoryEditorPathContext, getValidEphemeralDirectoryPaths } from "./pathContext.ts"
import { validatePendingTreeEntry, type PendingTreeEntry } from "./pendingEntry.ts"
import { validateDirectoryEditorPath } from "./validateDirectoryEditorPath.ts"

// Some inputs break several rules at once and so fix the order of the checks: `/a\b/` is absolute,
// has a backslash and ends in a slash, yet must be reported as absolute.
it.each([
  ["", "empty"],
  [" notes.md", "not-normalized"],
  ["/a\\b/", "absolute"],
  ["a\\b/", "backslash"],
  ["a//b/", "trailing-slash"],
  ["a//b", "empty-segment"],
  ["a/./b", "current-directory"],
  ["a/../b", "parent-traversal"]
])("refuses the path %j", (path, reason) => {
  expect(validateDirectoryEditorPath(path)).toEqual({ isValid: false, reason })
})

const files = ["SKILL.md", "docs/a.md", "docs/deep/b.md", "ref/notes.md"].map((path) => ({ path }))
/**
 * `drafts/new` exists without any file, which also makes `drafts` a directory that is taken.
 */
const pathContext = createDirectoryEditorPathContext(files, ["drafts/new"])

const create = (entryType: "file" | "directory", value: string): PendingTreeEntry => ({
  entryType,
  mode: "create",
  parentPath: "",
  value
})
/**
 * The parent is cut from the target because a file's value is joined to it: `docs/a.md` gives
 * `docs`, and `SKILL.md` gives an empty parent. For a directory the value is the whole new path,
 * and the parent plays no part.
 */
const rename = (
  entryType: "file" | "directory",
  targetPath: string,
  value: string
): PendingTreeEntry => ({
  entryType,
  mode: "rename",
  parentPath: targetPath.split("/").slice(0, -1).join("/"),
  targetPath,
  value
})

// The last item is the accepted path or the reason for the refusal. `../c.md` typed for
// `docs/a.md` is joined to `docs/../c.md` and fails as a path. `docs` cannot become `ref` even
// though no file names collide, because `ref` is taken as a directory.
it.each<[name: string, entry: PendingTreeEntry, result: string]>([
  ["a new file with a strange name", create("file", "docs/..."), "docs/..."],
  ["a file where one is", create("file", "docs/a.md"), "path-already-exists"],
  ["a file where a directory is", create("file", "docs/deep"), "path-conflict"],
  ["a file below a file", create("file", "SKILL.md/a.md"), "path-conflict"],
  ["a directory that exists through its files", create("directory", "ref"), "path-already-exists"],
  ["a directory on the way to an empty one", create("directory", "drafts"), "path-already-exists"],
  ["a directory where a file is", create("directory", "SKILL.md"), "path-conflict"],
  ["a directory below a file", create("directory", "docs/a.md/x"), "path-conflict"],
  ["a path out of the directory", create("file", "../a.md"), "invalid-path"],
  ["a file to its own name", rename("file", "docs/a.md", "a.md"), "docs/a.md"],
  ["a file to another name", rename("file", "docs/a.md", "c.md"), "docs/c.md"],
  [
    "a file into a directory of its own name",
    rename("file", "SKILL.md", "SKILL.md/a"),
    "SKILL.md/a"
  ],
  ["a file out of its directory", rename("file", "docs/a.md", "../c.md"), "invalid-path"],
  ["a directory to a free path", rename("directory", "docs", "old/docs"), "old/docs"],
  ["a directory over another's files", rename("directory", "docs", "ref"), "path-already-exists"],
  ["a directory into itself", rename("directory", "docs", "docs/sub"), "path-conflict"],
  ["a directory to a file's path", rename("directory", "docs", "SKILL.md"), "path-conflict"],
  ["nothing", { ...rename("file", "", "a"), targetPath: undefined }, "invalid-path"]
])("checks %s", (_name, pendingEntry, result) => {
  const check = validatePendingTreeEntry({ files, pathContext, pendingEntry })
  expect(check.isValid ? check.path : check.reason).toBe(result)
})

it("keeps the created directories that can stand beside the files", () => {
  // `docs` stays although files imply it. The path of a file, the path below that file, the one
  // with an empty segment and the second `new/sub` are dropped.
  const paths = ["new/sub", "docs", "SKILL.md", "SKILL.md/x", "a//b", "new/sub"]
  expect(getValidEphemeralDirectoryPaths(paths, files)).toEqual(["new/sub", "docs"])
})

it("suggests the first free path", () => {
  // In `docs` the numbers 1 and 2 are taken, so 3 is the first free one, while at the top the
  // plain name is free.
  const taken = ["docs/untitled.md", "docs/untitled-2.md"].map((path) => ({ path }))
  const input = {
    baseName: "untitled.md",
    entryType: "file",
    pathContext: createDirectoryEditorPathContext(taken)
  } as const
  expect(getSuggestedEditorPath({ ...input, parentPath: "docs" })).toBe("docs/untitled-3.md")
  expect(getSuggestedEditorPath({ ...input, parentPath: "" })).toBe("untitled.md")
  // Nothing can lie below a file.
  const parentPath = "docs/untitled.md"
  // Every number fails here, so the plain path comes back unchecked.
  expect(getSuggestedEditorPath({ ...input, parentPath })).toBe("docs/untitled.md/untitled.md")
})
