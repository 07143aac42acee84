/*
 * Checks the git panel's plain functions by their results, without drawing anything: the folders
 * above changed files, the change chosen first, when the working side can be edited, the names of
 * line ends, and the list of branches. Small builders fill in what a case leaves open, so each
 * case spells out only what matters to it.
 */
import { describe, expect, it } from "vitest"
import type { GitChange } from "#shared/desktop/modules/index.ts"
import { getBranchChangeDirectories, getChangeTreeDirectories } from "./changes/changeFolders.ts"
import { describeChange } from "./changes/describeChange.ts"
import { getFirstChange } from "./changes/getFirstChange.ts"
import { BASE_OPTION_LIMIT, baseOptions } from "./compare/baseOptions.ts"
import { canEditWorkingSide } from "./diff/canEditWorkingSide.ts"
import { lineEndingMessage } from "./diff/lineEndingMessage.ts"

const aChange = (path: string, change: Partial<GitChange> = {}): GitChange => ({
  group: "unstaged",
  kind: "modified",
  path,
  ...change
})

// A path that ends in a slash is itself an entry of the tree, so "vendor/lib/" adds only "vendor".
// "a" lies above two files and is still named once.
it("names each folder above changed files once", () => {
  const changes = [aChange("a/b/c.txt"), aChange("a/d.txt"), aChange("vendor/lib/")]
  expect(getChangeTreeDirectories(changes)).toEqual(["a", "a/b", "vendor"])
  expect(getBranchChangeDirectories(changes.slice(0, 2))).toEqual(["a", "a/b"])
})

// The order of the list doesn't decide: "docs/plan.md" comes last, yet stands before "b.txt"
// because folders precede files, and before "a.txt" because that one is untracked.
it("begins with the file that stands first in the first tree", () => {
  const untracked = aChange("a.txt", { group: "untracked" })
  // A path with a slash at its end can't be chosen, and alone it leaves nothing to choose.
  const vendor = aChange("a/", { group: "staged" })
  // The file has given way to a folder with its name.
  const gone = aChange("docs", { kind: "deleted" })
  const changes = [untracked, vendor, aChange("b.txt"), gone, aChange("docs/plan.md")]
  expect(getFirstChange(changes)?.path).toBe("docs/plan.md")
  expect(getFirstChange([vendor, untracked])).toBe(untracked)
  expect(getFirstChange([vendor])).toBeUndefined()
})

describe("the working side", () => {
  const after = { mode: "100644", text: "a\nb\n" }
  it.each<{
    readonly when: string
    readonly change?: Partial<GitChange>
    readonly side?: object
    readonly hasDraft?: boolean
    readonly isEditable: boolean
  }>([
    { when: "a plain file", isEditable: true },
    { when: "a file that runs", side: { mode: "100755" }, isEditable: true },
    { when: "a new file", change: { group: "untracked" }, isEditable: true },
    { when: "what is staged", change: { group: "staged" }, isEditable: false },
    { when: "a file that became a link", change: { kind: "type_changed" }, isEditable: false },
    { when: "a link", side: { mode: "120000" }, isEditable: false },
    { when: "a link with a draft", side: { mode: "120000" }, hasDraft: true, isEditable: true },
    { when: "a file that can't be written", side: { readOnly: true }, isEditable: false },
    { when: "mixed line ends", side: { text: "a\r\nb\n" }, isEditable: false }
  ])("of $when can be edited: $isEditable", ({ change, side, hasDraft = false, isEditable }) => {
    const diff = { change: aChange("a", change), after: { ...after, ...side } }
    expect(canEditWorkingSide(diff, hasDraft)).toBe(isEditable)
  })

  // A draft makes even a link editable above, but without an after side it changes nothing.
  it("of a deleted file can't be edited, whatever was written", () => {
    expect(canEditWorkingSide({ change: aChange("a"), after: null }, true)).toBe(false)
  })
})

it.each([
  ["one line", "diff_endings_none"],
  ["a\r\n", "diff_endings_crlf"],
  ["a\rb", "diff_endings_cr"],
  ["a\nb\n", "diff_endings_lf"],
  ["a\r\nb\n", "diff_endings_mixed"]
])("says how the lines of %j end", (text, message) => {
  expect(lineEndingMessage(text)).toBe(message)
})

/**
 * Puts the key and its values in one string, so an expected text shows both.
 */
const t = (key: string, values = {}) => [key, ...Object.values(values)].join(" ")

it("tells where a renamed file comes from", () => {
  const change = aChange("new.md", { kind: "renamed", originalPath: "old.md" })
  expect(describeChange(t, change, "Renamed")).toBe(
    "tree_change_description new.md Renamed\ndiff_renamed_from old.md"
  )
})

const remote = (name: string) => ({ name, scope: "remote" as const })
const local = (name: string) => ({ name, scope: "local" as const })

describe("the branches to compare with", () => {
  const branches = [remote("origin/main"), local("feature/maintenance"), local("main")]

  it("begin with the one that is chosen, and then those of this machine", () => {
    const shown = ["main", "feature/maintenance", "origin/main"]
    // A blank search counts as none: all three branches are shown and none is hidden.
    expect(baseOptions(branches, "main", " ")).toEqual({ shown, hiddenCount: 0 })
  })

  it("are found whatever the case, and counted where they are too many", () => {
    // "Main" also matches inside "maintenance". While searching, the chosen "main" keeps its place
    // in the list instead of moving to the front.
    expect(baseOptions(branches.slice(1), "main", "Main").shown).toEqual([
      "feature/maintenance",
      "main"
    ])
    const many = Array.from({ length: BASE_OPTION_LIMIT + 3 }, (_, index) => local(`main-${index}`))
    expect(baseOptions(many, null, "main").hiddenCount).toBe(3)
  })
})
