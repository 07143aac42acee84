/*
 * Tests both ways of watching against real folders: the few places that PlacesWatch follows one by
 * one, and the whole trees that TreeWatch follows. The pure helpers that compare targets and match
 * names are checked with tables, the rest with a temporary folder that is made anew for each test.
 * Where a watch falls back on looking from time to time, only setInterval is faked, so that file
 * access and promises still run in real time.
 */
import { execFileSync } from "node:child_process"
import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { matchesFilename } from "./places/matchesFilename.ts"
import { PlacesWatch } from "./places/PlacesWatch.ts"
import { findWatchTargets, sameWatchTargets, type WatchTarget } from "./places/WatchTarget.ts"
import { findIgnoredFolders } from "./tree/findIgnoredFolders.ts"
import { TreeWatch } from "./tree/TreeWatch.ts"

/**
 * The system delivers file events when it likes, so the check is repeated until it passes or 30
 * seconds are over.
 */
const soon = (check: () => void) => vi.waitFor(check, { timeout: 30_000, interval: 20 })

let folder = ""
const at = (path: string) => join(folder, path)

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "watched-"))
})
afterEach(() => {
  vi.useRealTimers()
  rmSync(folder, { recursive: true, force: true })
})

const target = (changes: Partial<WatchTarget> = {}): WatchTarget => ({
  path: "/a",
  dev: 1n,
  ino: 1n,
  names: new Set(["b", "c"]),
  ...changes
})
const other = target({ path: "/b", names: null })

it.each([
  { what: "another order", next: [other, target({ names: new Set(["c", "b"]) })], isSame: true },
  { what: "another folder at the place", next: [target({ ino: 2n }), other], isSame: false },
  { what: "another disk", next: [target({ dev: 2n }), other], isSame: false },
  { what: "another name", next: [target({ names: new Set(["b", "d"]) }), other], isSame: false },
  { what: "all names", next: [target({ names: null }), other], isSame: false },
  { what: "one more", next: [target(), other, target({ path: "/c" })], isSame: false }
])("watches the same folders, or others, with $what: $isSame", ({ next, isSame }) => {
  expect(sameWatchTargets([target(), other], next)).toBe(isSame)
})

it.each([
  { names: null, filename: "a", matches: true },
  { names: new Set(["a"]), filename: null, matches: true },
  { names: new Set(["a"]), filename: "a", matches: true },
  { names: new Set(["a"]), filename: "b", matches: false },
  { names: new Set(["a"]), filename: "A", matches: process.platform !== "linux" }
])("hears of $filename: $matches", ({ names, filename, matches }) => {
  expect(matchesFilename(names, filename)).toBe(matches)
})

it("watches each folder that a place can go with, and none above the root", async () => {
  mkdirSync(at("a/b"), { recursive: true })
  // "missing" does not exist and drops out as a target, so "a/b" waits for it to come. Further up,
  // "a" waits for "b" and the root for "a". The second path adds "d" to the names that matter in
  // "a".
  const targets = await findWatchTargets({ root: folder, paths: [at("a/b/missing/c"), at("a/d")] })
  expect(targets.map(({ path, names }) => [path, [...names!]])).toEqual([
    [at("a/b"), ["missing"]],
    [at("a"), ["b", "d"]],
    [folder, ["a"]]
  ])
})

it("looks from time to time for a place that cannot be watched yet", async () => {
  vi.useFakeTimers({ toFake: ["setInterval"] })
  const tell = vi.fn<() => void>()
  const watch = new PlacesWatch(tell)
  const root = at("later")
  await watch.renew(() => findWatchTargets({ root, paths: [join(root, "a")] }))
  // The first round finds no folder and starts the interval. The second finds the same empty list,
  // so renew returns without telling.
  expect(tell).not.toHaveBeenCalled()
  vi.advanceTimersToNextTimer()
  expect(tell).toHaveBeenCalled()
  watch.close()
})

it("finds the folders that git ignores", async () => {
  // Git fails here, as the folder is no repository yet, and a failure counts as nothing ignored.
  expect(await findIgnoredFolders(folder)).toEqual([])
  execFileSync("git", ["init", "-q"], { cwd: folder })
  writeFileSync(at(".gitignore"), "*.log\nbuilt/\n!kept/built/\n")
  for (const path of ["logs", "built/in", "src/ä/built", "kept/built"]) {
    mkdirSync(at(path), { recursive: true })
    writeFileSync(at(`${path}/a.log`), "")
  }
  const ignored = await findIgnoredFolders(folder)
  // "logs" and "kept/built" only hold ignored files and are not ignored themselves, so a new file
  // in them could matter. "built/in" is covered by "built". The "ä" shows that names arrive
  // unquoted.
  expect(ignored.toSorted()).toEqual([at("built"), at("src/ä/built")])
})

it("follows a folder through a link", async () => {
  mkdirSync(at("folder/in"), { recursive: true })
  symlinkSync("folder", at("link"))
  const told: string[] = []
  const watch = new TreeWatch(at("link"), (change) => told.push(change))
  await watch.open()
  // The finished scan has told "names" itself. Without this the check below would pass before the
  // new file is heard of.
  told.length = 0
  writeFileSync(at("folder/in/a"), "")
  await soon(() => expect(told).toContain("names"))
  await watch.close()
})

it("follows a folder again that was away", async () => {
  vi.useFakeTimers({ toFake: ["setInterval"] })
  const told: string[] = []
  const watch = new TreeWatch(folder, (change) => told.push(change))
  await watch.open()
  rmSync(folder, { recursive: true })
  // One telling comes from opening, so a second one shows that the removal was noticed.
  await soon(() => expect(told.length).toBeGreaterThan(1))
  mkdirSync(folder)
  writeFileSync(at("a"), "")
  await soon(() => {
    // Nothing watches the folder that came back until the interval looks again. Moving the faked
    // clock saves waiting ten seconds for it.
    vi.advanceTimersToNextTimer()
    // A write before the watch is back goes unheard, so each attempt writes once more. Only events
    // that are all updates are told as "contents".
    writeFileSync(at("a"), `${Math.random()}`)
    expect(told).toContain("contents")
  })
  await watch.close()
})
