/*
 * Checks the texts built from change sets, mostly through summarizeForApproval as a whole, so that
 * grouping, naming and the limits on length are tested together. Small builders make entries below
 * one home folder, and summarize runs them with Downloads open unless a test says otherwise.
 * Offers to open folders, cutting of text and joined undo titles are called directly.
 */
import { expect, it } from "vitest"
import type { ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { createOutsideCheck } from "../../folder-rules/index.ts"
import { combineUndoTitles } from "./combineUndoTitles.ts"
import { listFoldersToAuthorize } from "./foldersToAuthorize.ts"
import { cutInMiddle } from "./shownText.ts"
import { summarizeForApproval } from "./summarizeChanges.ts"

const home = "/home/ada"
/**
 * Entries carry mount paths: "Downloads/a" becomes "/local-mount/home/ada/Downloads/a". What the
 * tests expect back are disk paths or their shown form.
 */
const at = (path: string) => `/local-mount${home}/${path}`
const created = (path: string): ChangeSetEntry => ({
  type: "file_created",
  path: at(path),
  size: 1,
  mode: 0o644
})
const madeFolder = (path: string): ChangeSetEntry => ({
  type: "folder_created",
  path: at(path),
  mode: 0o755
})
const deleted = (path: string): ChangeSetEntry => ({
  type: "file_deleted",
  path: at(path),
  size: 1
})
const removedFolder = (path: string): ChangeSetEntry => ({ type: "folder_removed", path: at(path) })
const moved = (from: string, path: string, more: object = {}): ChangeSetEntry => ({
  type: "moved",
  kind: "file",
  from: at(from),
  path: at(path),
  replaces: false,
  ...more
})

/**
 * Takes folders relative to the home and makes disk paths of them, without the mount prefix that
 * the entries have.
 */
const outsideOf = (...folders: string[]) =>
  createOutsideCheck({
    authorizedFolders: folders.map((folder) => `${home}/${folder}`),
    foldingIn: () => undefined
  })

/**
 * With Downloads open by default, changes there add nothing to outsideFolderCount.
 */
const summarize = (entries: readonly ChangeSetEntry[], open = ["Downloads"]) =>
  summarizeForApproval({
    entries,
    mountedRoot: "/",
    homeRealPath: home,
    isOutside: outsideOf(...open),
    chatFolders: []
  })

const downloads = { displayPath: "~/Downloads", kind: "folder", folderCount: 1 }

// Five entries become one line. The three deleted files are counted in innerFileCount, while the
// removed inner folder is not. As that line names the sole change left, no folder lines follow.
it("says of a folder that goes how much goes with it", () => {
  const inFolder = ["a", "b", "inner/c"].map((name) => deleted(`Downloads/build/${name}`))
  const entries = [
    ...inFolder,
    removedFolder("Downloads/build/inner"),
    removedFolder("Downloads/build")
  ]
  expect(summarize(entries)).toEqual({
    changes: [
      {
        action: "delete",
        noun: "folder",
        count: 1,
        name: "build",
        newName: null,
        place: downloads,
        from: null,
        innerFileCount: 3
      }
    ],
    otherChanges: null,
    outsideFolderCount: 0,
    folders: [],
    otherFolderCount: 0
  })
})

it("tells of files that are sorted into new folders, and names them", () => {
  // The slice drops the year and its slash, so "2023/tax.pdf" comes from "Downloads/tax.pdf".
  const names = ["2023/tax.pdf", "2023/trip.jpg", "2024/plan.md"]
  const summary = summarize([
    madeFolder("Downloads/2023"),
    madeFolder("Downloads/2024"),
    ...names.map((name) => moved(`Downloads/${name.slice(5)}`, `Downloads/${name}`))
  ])
  // Five changes fall into three groups by action and folders, which fit in the title. A group of
  // two has no name, so the folder lines have to give the names.
  expect(summary.changes).toMatchObject([
    { action: "move", count: 2, name: null, place: { displayPath: "~/Downloads/2023" } },
    { action: "move", count: 1, name: "plan.md", place: { displayPath: "~/Downloads/2024" } },
    { action: "create", noun: "folder", count: 2, place: downloads, from: null }
  ])
  expect(summary.changes[0]?.from).toEqual(downloads)
  expect(summary.folders.map(({ displayPath, names: shown }) => [displayPath, shown])).toEqual([
    ["~/Downloads/2023", ["tax.pdf", "trip.jpg"]],
    ["~/Downloads/2024", ["plan.md"]],
    ["~/Downloads", ["2023", "2024"]]
  ])
})

it.each([
  {
    when: "a file takes another one's place",
    entries: [
      moved("Downloads/new.txt", "Downloads/old.txt", {
        replaces: true,
        replaced: { identity: "real:1:2" }
      })
    ],
    changes: [
      { action: "replace", name: "old.txt" },
      { action: "rename", name: "new.txt", newName: "old.txt" }
    ]
  },
  {
    when: "a file is brought in by a program",
    entries: [{ ...moved("x", "Downloads/report.txt"), from: "/tmp/x" } as ChangeSetEntry],
    changes: [{ action: "create", name: "report.txt" }]
  },
  {
    when: "the loss stands last in the change set",
    entries: [created("Downloads/a"), deleted("Downloads/z")],
    changes: [
      { action: "delete", name: "z" },
      { action: "create", name: "a" }
    ]
  },
  {
    when: "a name would turn the text around",
    entries: [created("Downloads/\u202egpj.exe")],
    changes: [{ name: "‹U+202E›gpj.exe" }]
  },
  {
    when: "it happens in the home and on the desktop",
    entries: [created("a"), created("Desktop/b")],
    changes: [{ place: { kind: "home", displayPath: "~" } }, { place: { kind: "desktop" } }]
  }
])("says what is lost, and where: $when", ({ entries, changes }) => {
  // For arrays, toMatchObject also compares length and order, so a line too many or a loss that
  // isn't first fails the case.
  expect(summarize(entries).changes).toMatchObject(changes)
})

it("stays short for any number of changes, and counts what it doesn't name", () => {
  // Each of the 500 folders gets ten files. Folder names have over 80 characters and file names
  // over 160, so both the number and the length of names press on the limit.
  const entries = Array.from({ length: 5000 }, (_, index) =>
    deleted(`${"long".repeat(20)}-${index % 500}/${"name".repeat(40)}-${index}`)
  )
  const { changes, folders, otherFolderCount, outsideFolderCount } = summarize(entries)
  // 500 groups by place are too many for the title, so it falls back to one line for the action,
  // placed in the home that holds them all.
  expect(changes).toMatchObject([{ count: 5000, place: { folderCount: 500, kind: "home" } }])
  expect(outsideFolderCount).toBe(500)
  expect(folders.length).toBeGreaterThan(0)
  expect(folders.length + otherFolderCount).toBe(500)
  // Named and counted files have to add up to the ten of each folder, however many names found
  // room.
  expect(folders.every(({ names, otherCount }) => names.length + otherCount === 10)).toBe(true)
  // The room comes to 755 characters, 30 of them set aside for the line of other folders. A first
  // line takes 164, so four folders fit. The bound is wider because JSON adds keys and quotes.
  expect(JSON.stringify(folders).length).toBeLessThan(2000)
})

// The file is protected under its old name, so the new path must not show up.
it("names protected files on the side where they are", () => {
  const entry = moved("Downloads/.env", "Downloads/env.txt", {
    isProtected: true,
    protectedSide: "source"
  })
  expect(summarize([entry]).protectedFiles).toEqual({
    displayPaths: ["~/Downloads/.env"],
    otherCount: 0
  })
  // The key is left out altogether, not set to null.
  expect(summarize([created("Downloads/a")])).not.toHaveProperty("protectedFiles")
})

it.each([
  {
    when: "a file is made",
    entries: [created("Work/a.txt")],
    folders: [`${home}/Work`]
  },
  {
    when: "a folder is made",
    entries: [madeFolder("Work/new")],
    folders: [`${home}/Work/new`]
  },
  {
    when: "one folder holds another",
    entries: [created("Work/a b/x"), created("Work/a/b/x"), created("Work/a/x")],
    folders: [`${home}/Work/a`, `${home}/Work/a b`]
  },
  { when: "all is open", entries: [created("Downloads/a")], folders: null },
  { when: "it would be the whole home", entries: [created("a.txt")], folders: null },
  {
    when: "there are too many",
    entries: Array.from({ length: 21 }, (_, index) => created(`Work/${index}/a`)),
    folders: null
  }
])("offers to open folders: $when", ({ entries, folders }) => {
  // Only Downloads is open, so the cases under Work and in the home itself lie outside.
  const isOutside = outsideOf("Downloads")
  // Null covers three different cases here: no folder is needed, the folder is too broad, or there
  // are too many. The 21 folders lie side by side, so merging can't bring their number down.
  const offered = listFoldersToAuthorize({
    entries,
    mountedRoot: "/",
    homeRealPath: home,
    isOutside
  })
  expect(offered).toEqual(folders)
})

it("offers nothing when a change lies on no drive that is there", () => {
  const entries: readonly ChangeSetEntry[] = [
    { type: "file_created", path: "/local-mount/D/a", size: 1, mode: 0 }
  ]
  // The change is on D while the mount has C alone, so its path has no place on the disk.
  const mountedRoot = { drives: ["C"] }
  const homeRealPath = "C:\\Users\\ada"
  // Everything counts as outside, so the null can't come from a change that was skipped as open.
  const asked = { entries, mountedRoot, homeRealPath, isOutside: () => true }
  expect(listFoldersToAuthorize(asked)).toBeNull()
})

it("cuts a long text in its middle, and no character apart", () => {
  // Each of these characters takes two code units. The text has a length of 12 but six characters,
  // so it has to pass whole.
  expect(cutInMiddle("🙂🙂🙂🙂🙂🙂", 6)).toBe("🙂🙂🙂🙂🙂🙂")
  // The mark takes one of the four, and the three left are split into two at the start and one at
  // the end.
  expect(cutInMiddle("🙂🙂🙂🙂🙂🙂", 4)).toBe("🙂🙂…🙂")
})

/**
 * Keeps just the two fields of a ChangeTitle, which is what combineUndoTitles is given.
 */
const titleOf = (entry: ChangeSetEntry): ChangeTitle => {
  const { changes, otherChanges } = summarize([entry])
  return { changes, otherChanges }
}

it("names what two change sets of one call have done, each file once", () => {
  const [a, b] = [titleOf(created("Downloads/a")), titleOf(created("Downloads/b"))]
  expect(combineUndoTitles([])).toBeNull()
  // The title a is passed twice and its line comes back once.
  expect(combineUndoTitles([a, b, a])).toEqual({
    changes: [...a.changes, ...b.changes],
    otherChanges: null
  })
  const many = Array.from({ length: 6 }, (_, index) => titleOf(created(`Downloads/${index}`)))
  const { changes, otherChanges } = combineUndoTitles(many)!
  // Of six different lines three are kept, and the other three are counted.
  expect([changes.length, otherChanges]).toEqual([3, { count: 3 }])
})
