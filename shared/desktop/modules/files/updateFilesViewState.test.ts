/*
 * Checks both functions that change the files view state, for the new values and for object
 * identity: an update without effect must return the very state it was given.
 */
import { expect, it } from "vitest"
import { createFilesViewState, type FilesViewUpdate } from "./FilesViewState.ts"
import { revealPathInFilesViewState, updateFilesViewState } from "./updateFilesViewState.ts"

/**
 * "src" is listed twice so that closing it shows that every copy goes. The width and scroll rows
 * also rely on the initial 16 and 0/0 from `createFilesViewState`.
 */
const state = {
  ...createFilesViewState(),
  expandedPaths: ["src", "docs", "src"],
  selectedPaths: ["a"]
}

// `changed` holds just the fields that should differ, and null means that the same object comes
// back.
it.each<{ when: string; update: FilesViewUpdate; changed: Partial<typeof state> | null }>([
  {
    when: "opens a folder after the others",
    update: { _tag: "SetFolderExpansion", path: "src/a", expanded: true },
    changed: { expandedPaths: ["src", "docs", "src", "src/a"] }
  },
  {
    when: "closes a folder that is there twice",
    update: { _tag: "SetFolderExpansion", path: "src", expanded: false },
    changed: { expandedPaths: ["docs"] }
  },
  {
    when: "leaves an open folder open",
    update: { _tag: "SetFolderExpansion", path: "src", expanded: true },
    changed: null
  },
  {
    when: "selects",
    update: { _tag: "SetSelection", paths: ["a", "b"] },
    changed: { selectedPaths: ["a", "b"] }
  },
  { when: "selects the same", update: { _tag: "SetSelection", paths: ["a"] }, changed: null },
  {
    when: "sets the width",
    update: { _tag: "SetTreeWidth", widthRem: 20 },
    changed: { preferredTreeWidthRem: 20 }
  },
  { when: "keeps the width", update: { _tag: "SetTreeWidth", widthRem: 16 }, changed: null },
  {
    when: "scrolls",
    update: { _tag: "SetTreeScroll", position: { top: 5, left: 0 } },
    changed: { treeScroll: { top: 5, left: 0 } }
  },
  {
    when: "stays where it is",
    update: { _tag: "SetTreeScroll", position: { top: 0, left: 0 } },
    changed: null
  }
])("$when", ({ update, changed }) => {
  // Merging `changed` over `state` also proves that the other fields stayed as they were.
  const next = updateFilesViewState(state, update)
  if (changed) expect(next).toEqual({ ...state, ...changed })
  else expect(next).toBe(state)
})

it("opens the folders above a revealed path, and selects it alone", () => {
  // The folders above are "src" and "src/a". "src" is open already, so only "src/a" is appended.
  const revealed = revealPathInFilesViewState(state, "src/a/b.ts")
  const expandedPaths = [...state.expandedPaths, "src/a"]
  expect(revealed).toEqual({ ...state, expandedPaths, selectedPaths: ["src/a/b.ts"] })
  expect(revealPathInFilesViewState(revealed, "src/a/b.ts")).toBe(revealed)
  // No folder is left to open, but two selected paths are not the one revealed, so a new, equal
  // state is built.
  const several = { ...revealed, selectedPaths: ["src/a/b.ts", "a"] }
  expect(revealPathInFilesViewState(several, "src/a/b.ts")).toEqual(revealed)
})
