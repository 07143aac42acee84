/*
 * Checks how a React project is listed, edited, renamed and pruned as a directory, and which paths
 * it accepts. Projects are built with every file holding its own first path as content, so a moved
 * file still shows where it came from. The cases for adding, renaming and deleting share one
 * project, which works only because each operation returns a folder and leaves its input as it
 * was.
 */
import { expect, it } from "vitest"
import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import {
  createReactCanvasDirectoryFile,
  deleteReactCanvasDirectoryPath,
  getReactCanvasDirectoryFiles,
  REACT_CANVAS_METADATA_FILE_PATH as metadata,
  renameReactCanvasDirectoryPath,
  updateReactCanvasDirectoryFile
} from "./reactCanvasDirectory.ts"
import { normalizeReactCanvasFolder, normalizeReactCanvasPath } from "./reactCanvasFolder.ts"

/** Each file says its own first path. */
const project = (...paths: string[]) => ({
  content: "",
  folder: normalizeReactCanvasFolder({
    files: Object.fromEntries(["index.js", ...paths].map((path) => [path, { content: path }]))
  })
})
/**
 * An unmoved file prints as its path alone, a moved one as "a.js <- src/a.js". The order of the
 * files is kept, so the comparisons check that as well.
 */
const told = ({ files }: CanvasFolder): string[] =>
  Object.entries(files).map(([path, { content }]) =>
    path === content ? path : `${path} <- ${content}`
  )

it("lists what the project is, then its files", () => {
  const canvas = { ...project("src/a.js"), identifier: "till", title: 'The "till": now' }
  const [first, ...files] = getReactCanvasDirectoryFiles(canvas)
  expect(first?.capabilities?.canEdit).toBe(false)
  expect(first?.content).toMatch(/^---\nname: .*\ntitle: .*\ntype: "react"\n---\n$/)
  // The title holds quotes and a colon, which would break the front matter if it were written
  // without quoting.
  expect(splitFrontMatter(first!.content).fields).toMatchObject({ title: canvas.title })
  expect(files).toEqual([
    {
      path: "index.js",
      content: "index.js",
      capabilities: { canDelete: false, canMove: false, canRename: false }
    },
    { path: "src/a.js", content: "src/a.js" }
  ])
  // Without a folder the content itself becomes index.js, and an empty title leaves its line out
  // altogether.
  const [plain, only] = getReactCanvasDirectoryFiles({
    content: "one",
    folder: null,
    identifier: "old",
    title: ""
  })
  expect(plain?.content).not.toContain("title")
  expect(only).toMatchObject({ path: "index.js", content: "one" })
})

it("changes the text of a file, and leaves the project's own description alone", () => {
  const folder = {
    ...project().folder,
    files: { "index.js": { content: "old", mode: 0o600, sizeBytes: 3 } }
  }
  const update = (path: string) =>
    updateReactCanvasDirectoryFile({ content: "", folder, path, fileContent: "new" }).files
  // The mode survives, but sizeBytes goes, since it described the old text.
  expect(update("index.js")).toEqual({ "index.js": { content: "new", mode: 0o600 } })
  // "constructor" is inherited by every plain object, so this fails if the previous file is read
  // without checking for an own property.
  expect(update("constructor")["constructor"]).toEqual({ content: "new" })
  expect(update(metadata)).toEqual(folder.files)
})

/**
 * "srcs" begins like "src" without lying in it, and "src/app" exists only through the file below
 * it. Comparing bare prefixes, or looking at file paths alone, would go wrong on these.
 */
const canvas = project("src/a.js", "src/app/style.css", "srcs/view.js")
const all = told(canvas.folder)

// A refused path gives back the unchanged list, not an error. The new file ends in "<- " because
// its content is empty.
it.each([
  { means: "a new file", path: "src/b.js", files: [...all, "src/b.js <- "] },
  { means: "a name that is taken", path: "src/a.js", files: all },
  { means: "the name of a directory", path: "src/app", files: all },
  { means: "the name of the description", path: metadata, files: all },
  { means: "a path that leads elsewhere", path: "C:/a.js", files: all }
])("adds $means", ({ path, files }) => {
  expect(told(createReactCanvasDirectoryFile({ ...canvas, path }))).toEqual(files)
})

it.each([
  {
    means: "a file",
    operation: { entryType: "file", oldPath: "src/a.js", newPath: "a.js" },
    files: ["index.js", "a.js <- src/a.js", "src/app/style.css", "srcs/view.js"]
  },
  {
    means: "a directory",
    operation: { entryType: "directory", oldPath: "src", newPath: "lib" },
    files: [
      "index.js",
      "lib/a.js <- src/a.js",
      "lib/app/style.css <- src/app/style.css",
      "srcs/view.js"
    ]
  },
  {
    means: "no file over another",
    operation: { entryType: "file", oldPath: "src/a.js", newPath: "srcs/view.js" },
    files: all
  },
  {
    means: "no directory into another's place",
    operation: { entryType: "directory", oldPath: "src", newPath: "srcs" },
    files: all
  },
  {
    means: "no file to where it would be lost",
    operation: { entryType: "file", oldPath: "src/a.js", newPath: "C:/a.js" },
    files: all
  },
  {
    means: "not the entry",
    operation: { entryType: "file", oldPath: "index.js", newPath: "main.js" },
    files: all
  }
] as const)("renames $means", ({ operation, files }) => {
  // A renamed file keeps its place in the list: "a.js" stays second, where "src/a.js" was.
  expect(told(renameReactCanvasDirectoryPath({ ...canvas, operation }))).toEqual(files)
})

const remove = (entryType: "file" | "directory", path: string) =>
  told(deleteReactCanvasDirectoryPath({ ...canvas, operation: { entryType, path } }))

it("deletes a directory with what lies in it, and nothing that only begins like it", () => {
  expect(remove("directory", "src")).toEqual(["index.js", "srcs/view.js"])
  // "src" is a directory, so asking for a file of that name matches nothing. The entry file cannot
  // be deleted at all.
  expect(remove("file", "src")).toEqual(all)
  expect(remove("file", "index.js")).toEqual(all)
})

// Only one leading "./" is taken off, so " ./a " becomes "a" while "././a" keeps a "." segment and
// is refused. Other odd paths are refused, not repaired, so that two spellings cannot mean one
// file.
it.each([
  [".\\src\\a", "src/a"],
  [" ./a ", "a"],
  ["/etc/a", undefined],
  ["C:/a", undefined],
  ["a//b", undefined],
  ["a/./b", undefined],
  ["../a", undefined],
  ["././a", undefined],
  ["a\0b", undefined],
  ["", undefined]
])("reads the path %j as %j", (path, clean) => {
  expect(normalizeReactCanvasPath(path)).toBe(clean)
})

it("makes a project of a folder without a single usable path", () => {
  // The path that leads out is dropped with its content, and an empty entry file takes its place
  // so that the project can still be opened.
  expect(normalizeReactCanvasFolder({ files: { "../a": { content: "a" } } })).toEqual({
    kind: "react",
    entryPoint: "index.js",
    files: { "index.js": { content: "" } }
  })
})
