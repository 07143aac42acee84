/*
 * Checks the tree's plain functions without rendering: how files become sorted nodes, which drags
 * count as the tree's own, and where an entry may be moved. Small helpers build files, print nodes
 * as indented text and imitate the browser's drag data, so that each expectation can be read as
 * plain values.
 */
import { expect, it } from "vitest"
import type { EditorEntry, EditorFile } from "../EditorFile.ts"
import { createDirectoryEditorPathContext } from "../paths/pathContext.ts"
import {
  buildDirectoryEditorFileTree,
  type EditorTreeNode
} from "./buildDirectoryEditorFileTree.ts"
import { getTrustedTreeDragEntry, TREE_DRAG_DATA_TYPE, writeTreeDragEntry } from "./dragEntry.ts"
import { validateTreeMove } from "./validateTreeMove.ts"

const aFile = (path: string, file?: Partial<EditorFile>): EditorFile => ({
  path,
  content: "",
  ...file
})

/**
 * The indent comes from each node's own depth, not from the recursion, so a wrong depth shows up
 * as well as a wrong parent.
 */
const outline = (nodes: readonly EditorTreeNode[]): string[] =>
  nodes.flatMap((node) =>
    node.type === "file"
      ? [`${"  ".repeat(node.depth)}${node.name}`]
      : [`${"  ".repeat(node.depth)}${node.name}/`, ...outline(node.children)]
  )

it("sorts pinned entries, then directories, then files, whatever their case", () => {
  const paths = ["Beta.md", "alpha.md", "zoo/b.md", "zoo/A.md", "ALPHA.md", "readme.md", "Art/x.md"]
  // "Art/new/sub" has to create "new" on the way, while "a//b" is invalid and must leave no trace
  // in the outline.
  const nodes = buildDirectoryEditorFileTree(
    paths.map((path) => aFile(path)),
    { ephemeralDirectoryPaths: ["Art/new/sub", "a//b"], pinnedPaths: ["readme.md", "zoo"] }
  )
  // "alpha.md" stands before "ALPHA.md" only because it comes first in the input: the two compare
  // as equal.
  expect(outline(nodes)).toEqual([
    "readme.md",
    "zoo/",
    "  A.md",
    "  b.md",
    "Art/",
    "  new/",
    "    sub/",
    "  x.md",
    "alpha.md",
    "ALPHA.md",
    "Beta.md"
  ])
})

it("tolerates repeated and broken paths", () => {
  const first = aFile("a/b.md", { content: "first" })
  // In turn: a repeat, a path with a step upwards, one without a file name, and a name that would
  // clash with a plain object's prototype.
  const files = [first, aFile("a/b.md"), aFile("a/../c.md"), aFile("a/"), aFile("__proto__/d.md")]
  const nodes = buildDirectoryEditorFileTree(files)
  expect(outline(nodes)).toEqual(["__proto__/", "  d.md", "a/", "  b.md", "  c.md"])
  // The first of the repeated files is kept, and the odd path survives unchanged on its node.
  expect(nodes[1]).toMatchObject({ children: [{ file: first }, { path: "a/../c.md" }] })
})

const dragged: EditorEntry = { entryType: "file", path: "docs/a.md" }
/**
 * Answers for the tree's own type alone, as a browser gives an empty string for types that hold no
 * data.
 */
const transfer = (data: string) => ({
  getData: (type: string) => (type === TREE_DRAG_DATA_TYPE ? data : "")
})

// Missing data falls back on the remembered entry, whereas data that is present but wrong rejects
// the drag.
it.each([
  { when: "there is no data transfer", dataTransfer: null, isTrusted: true },
  { when: "the browser hides the data", dataTransfer: transfer(""), isTrusted: true },
  { when: "the data is no JSON", dataTransfer: transfer("{"), isTrusted: false },
  { when: "the data is null", dataTransfer: transfer("null"), isTrusted: false },
  {
    when: "the path leads outside",
    dataTransfer: transfer('{"entryType":"file","path":"../a"}'),
    isTrusted: false
  },
  {
    when: "another entry is dragged",
    dataTransfer: transfer('{"entryType":"directory","path":"docs/a.md"}'),
    isTrusted: false
  }
])("trusts a drag or not when $when", ({ dataTransfer, isTrusted }) => {
  expect(getTrustedTreeDragEntry({ dataTransfer, draggedEntry: dragged })).toBe(
    isTrusted ? dragged : null
  )
})

it("trusts what it has written itself, and nothing from elsewhere", () => {
  let data = ""
  // A copy is written, so the identity check below proves that the remembered object comes back.
  writeTreeDragEntry({ setData: (_type, value) => (data = value) }, { ...dragged })
  const dataTransfer = transfer(data)
  expect(getTrustedTreeDragEntry({ dataTransfer, draggedEntry: dragged })).toBe(dragged)
  expect(getTrustedTreeDragEntry({ dataTransfer, draggedEntry: null })).toBeNull()
})

/**
 * "SKILL.md" may not be moved, and "ref" already holds both an "a.md" and a "docs" to collide
 * with.
 */
const files = [
  aFile("SKILL.md", { capabilities: { canMove: false } }),
  aFile("docs/a.md"),
  aFile("ref/a.md"),
  aFile("ref/docs/c.md")
]

// The third value is the new path if the move is allowed, otherwise the reason. The directory
// "new" holds no files, so it can move even when files cannot.
it.each<[entry: EditorEntry | null, target: string, result: string, canMoveFiles?: boolean]>([
  [dragged, "", "a.md"],
  [dragged, "new", "new/a.md"],
  [dragged, "docs", "path-already-exists"],
  [dragged, "ref", "path-already-exists"],
  [dragged, "", "unsupported", false],
  [{ entryType: "directory", path: "new" }, "docs", "docs/new", false],
  [{ entryType: "directory", path: "docs" }, "new", "new/docs"],
  [{ entryType: "directory", path: "docs" }, "docs", "path-conflict"],
  [{ entryType: "directory", path: "docs" }, "ref", "path-already-exists"],
  [{ entryType: "file", path: "SKILL.md" }, "docs", "unsupported"],
  [{ entryType: "file", path: "gone.md" }, "docs", "unsupported"],
  [null, "docs", "unsupported"]
])("moves %j into %j: %s", (entry, targetDirectoryPath, result, canMoveFiles = true) => {
  const pathContext = createDirectoryEditorPathContext(files, ["new"])
  const check = validateTreeMove({ canMoveFiles, entry, files, pathContext, targetDirectoryPath })
  expect(check.isValid ? check.path : check.reason).toBe(result)
})
