/*
 * Checks how paths become names, steps and keys, seen from a place whose own bot is oska and which
 * shows all bots. The cases share that one place; a single case narrows its scope to compare.
 * Steps are built by hand and compared as plain values, or through their keys.
 */
import { expect, it } from "vitest"
import {
  findFolder,
  folderKeyOf,
  folderPathOf,
  kivetNameFromId,
  projectFoldersOf,
  toFileNameParts,
  unnamedKivetIdsOf,
  type FolderNode,
  type Place
} from "./paths.ts"

const place: Place = {
  scope: { kind: "all" },
  defaultFolder: "bots/oska/",
  ownerName: "Oska",
  kivetNames: new Map([["market-watcher", "Market watcher"]]),
  kivetNamesKnown: true,
  unavailableKivets: new Set(),
  projectNames: new Map([["regatta", "Summer regatta"]]),
  endedKivets: new Map()
}
const named = (name: string) => ({ kind: "folder", name }) as const

// The dot in ".env" stands at index 0, so the whole name is the title. In "/top.md" the slash is
// at index 0, which counts as no folder.
it.each([
  ["a/b.c/Report.final.MD", ["Report.final.MD", "Report.final", "md", "a/b.c"]],
  [".env", [".env", ".env", "", null]],
  ["/top.md", ["top.md", "top", "md", null]],
  ["README", ["README", "README", "", null]]
])("reads the name of %j", (path, [fileName, title, extension, folder]) => {
  expect(toFileNameParts(path)).toEqual({ fileName, title, extension, folder })
})

it("leads to folders of the own bot, of others and of projects, and to none above", () => {
  expect(folderPathOf("bots/oska", place)).toEqual([])
  expect(folderPathOf("bots/oska/prices/may", place)).toEqual([named("prices"), named("may")])
  // This is a prefix of the own folder, "bots/oska/", so there are no steps that could lead to it.
  expect(folderPathOf("bots", place)).toBeNull()
  const other = "bots/market-watcher/fish"
  expect(folderPathOf(other, place)).toEqual([
    { kind: "kivet", botId: "market-watcher" },
    named("fish")
  ])
  // Without the bot's step in front, this would get the key "/projects", the same as the folder
  // that holds all projects.
  expect(folderPathOf("bots/oska/projects", place)).toEqual([
    { kind: "kivet", botId: "oska" },
    named("projects")
  ])
  const alone = { ...place, scope: { kind: "kivet", folder: "bots/oska/" } } as const
  // With one bot's scope there is no step into another bot: bots, market-watcher and fish stay
  // three plain names.
  expect(folderPathOf(other, alone)).toHaveLength(3)
  // "projects" alone has no short id and is skipped. The holder's key comes from the path of
  // regatta, less its last step.
  const { projects, holders } = projectFoldersOf(["projects/regatta", "projects"], place)
  expect([[...projects], [...holders]]).toEqual([[["/projects/regatta", "regatta"]], ["/projects"]])
})

it("stops at the last folder that is there", () => {
  const node = (names: readonly string[], folders: readonly FolderNode[] = []): FolderNode => {
    const path = names.map(named)
    return { path, folders, key: folderKeyOf(path) }
  }
  const root = node([], [node(["a"], [node(["a", "b"])])])
  // The root isn't part of the trail, so "a" and "a/b" make two.
  const { folder, trail } = findFolder(root, ["a", "b", "gone"].map(named))
  expect([folder.key, trail.length]).toEqual(["/a/b", 2])
})

it("names bots that are gone, by their ids", () => {
  // Six hex digits are dropped only when another piece is left to name the bot.
  expect(["post-office-a1b2c3", "a1b2c3", "-"].map(kivetNameFromId)).toEqual([
    "Post office",
    "A1b2c3",
    null
  ])
  // "bots/a-1" counts although it ends without a slash, since one is added before matching. The
  // own bot, the named one and "x.md" drop out.
  const paths = ["bots/z-1/a.md", "bots/oska/a.md", "bots/market-watcher/b.md", "bots/a-1", "x.md"]
  expect(unnamedKivetIdsOf(paths, place)).toEqual(["a-1", "z-1"])
})
