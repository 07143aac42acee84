/*
 * Tests the checks that a change set passes before anything on disk is changed: marking protected
 * entries, adding up the space needed, asking for a verdict and looking for conflicts. The first
 * three work on made-up entries and stubs, while the conflict test uses real files. Hooks make a
 * fresh temporary folder before each test and remove it afterwards, also for the tests that leave
 * it alone.
 */
import { mkdirSync, mkdtempSync, realpathSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { dirname, join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { openDiskFolder, toSeenEntry } from "../../disk-access/index.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { addProtectedOnDisk } from "./addProtectedOnDisk.ts"
import { decide } from "./decide.ts"
import { findConflict } from "./findConflict.ts"
import { findSpaceShortage } from "./findSpaceShortage.ts"

const mount = (path: string) => `/local-mount/${path}`
const removedFolder = (path: string): ChangeSetEntry => ({
  type: "folder_removed",
  path: mount(path)
})
const deleted = (path: string): ChangeSetEntry => ({
  type: "file_deleted",
  path: mount(path),
  size: 1
})
const created = (path: string, size = 1): ChangeSetEntry => ({
  type: "file_created",
  path: mount(path),
  size,
  mode: 0o644
})
const moved = (from: string, path: string): ChangeSetEntry => ({
  type: "moved",
  from: mount(from),
  path: mount(path),
  kind: "file",
  replaces: false
})

it("marks what touches protected files, and a removed folder once for all in it", () => {
  // Kept in a variable because marks are looked up by the entry object itself; an equal copy would
  // not be found.
  const inner = deleted("keys/id_rsa")
  const entries = [inner, removedFolder("keys"), moved(".env", ".env.old"), moved(".env", "b")]
  const protectedPaths = new Set(["keys/id_rsa", "keys", ".env", ".env.old"].map(mount))
  const sides = addProtectedOnDisk({ changeSet: { entries }, protectedPaths })
  // The deleted key has no mark, since the removal of `keys` speaks for it. Moving `.env` to
  // `.env.old` touches two protected paths, moving it to `b` only the source.
  expect(entries.map((entry) => sides.get(entry))).toEqual([undefined, "path", "both", "source"])
  const named = addProtectedOnDisk({
    changeSet: { entries },
    protectedEntries: new Map([[inner, "path"]]),
    protectedPaths
  })
  // A mark given beforehand stays, even though the folder around the file is removed too.
  expect(named.get(inner)).toBe("path")
})

// With 100 bytes free, 60 + 40 fits exactly and 60 + 41 = 101 doesn't, though each file alone
// would. A move needs room only when it changes volumes, and then counts the 500 bytes from
// `readSize`.
it.each([
  { when: "all fits", entries: [created("a", 60), created("b", 40)], newBytes: null },
  { when: "it fits one by one only", entries: [created("a", 60), created("b", 41)], newBytes: 101 },
  { when: "a file stays on its volume", entries: [moved("a", "b")], newBytes: null },
  { when: "a file comes from another volume", entries: [moved("stick/a", "b")], newBytes: 500 },
  { when: "nobody knows the room", entries: [created("lost/a", 1)], newBytes: 1 }
])("finds out that there is no room: $when", async ({ entries, newBytes }) => {
  const freeBytes: Readonly<Record<string, number>> = { home: 100, stick: 100 }
  const shortage = await findSpaceShortage({
    changeSet: { entries },
    volumes: {
      volumeHolding: (path) => /\/(?<volume>stick|lost)\//.exec(path)?.groups?.["volume"] ?? "home",
      // `lost` has no figure and so yields NaN, which is never >= 1: even a single byte counts as
      // a shortage.
      readFreeBytes: async (volume) => freeBytes[volume] ?? Number.NaN
    },
    readSize: async () => 500
  })
  expect(shortage).toEqual(newBytes === null ? null : { newBytes })
})

it("asks nobody when the call was taken back, and never fails", async () => {
  const asking = new AbortController()
  const ask = (decisionStep: () => Promise<never>) =>
    decide({
      call: {
        session: { decisionStep, readNameFoldings: () => [], folder: {} },
        toolName: "bash",
        request: { id: 1, meta: {} },
        signal: asking.signal
      } as unknown as ToolCall,
      changeSet: { entries: [] },
      protectedEntries: new Map()
    })
  expect(await ask(() => Promise.reject(new Error("gone")))).toBe("failed")
  // This promise never settles, so only the abort can end the wait.
  const verdict = ask(() => new Promise(() => {}))
  asking.abort()
  expect(await verdict).toBe("cancelled")
})

let root: string
beforeEach(() => {
  root = realpathSync(mkdtempSync(join(tmpdir(), "oska-change-sets-")))
})
afterEach(() => rmSync(root, { recursive: true }))

function write(path: string, text = "x") {
  mkdirSync(dirname(join(root, path)), { recursive: true })
  writeFileSync(join(root, path), text)
}

it("sees what somebody has done since, before anything is changed", async () => {
  const folder = openDiskFolder(root)
  // Takes the state on disk as the call would have seen it, so the file must be written first. The
  // path is passed separately because a moved entry is seen at its source, not at its new place.
  const seen = async <Entry extends ChangeSetEntry>(
    entry: Entry,
    path: string
  ): Promise<Entry> => ({
    ...entry,
    was: toSeenEntry((await folder.lstat(path))!)
  })
  for (const path of ["old/a", "old/b", "c"]) write(path)
  const entries = [
    await seen(deleted("old/a"), "/old/a"),
    await seen(removedFolder("old"), "/old"),
    // Out of the folder that goes.
    await seen(moved("old/b", "b"), "/old/b"),
    await seen({ type: "file_modified", path: mount("c"), size: 2 }, "/c")
  ]
  const changeSet = { entries: entries.toSorted((one, other) => (one.path < other.path ? -1 : 1)) }
  // `old` still holds `a` and `b` at this point, but one is deleted and the other moved out, so
  // neither is left behind.
  expect(await findConflict(changeSet, folder)).toBeNull()
  write("old/new")
  expect(await findConflict(changeSet, folder)).toEqual({
    type: "conflict",
    path: mount("old"),
    reason: `holds ${mount("old/new")}, which these changes don't remove`
  })
  rmSync(join(root, "old/new"))
  // The text grows from one byte to six, so `c` no longer matches its `was`. The size of 2 in the
  // entry is what the change would write and plays no part here.
  write("c", "theirs")
  expect(await findConflict(changeSet, folder)).toMatchObject({ path: mount("c") })
})
