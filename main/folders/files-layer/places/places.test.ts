/*
 * Tests the kinds of places, the guard and the descriptions together, from a mount table to the
 * text that the assistant gets. Timers are fake, so waits of many seconds pass at once. The guard
 * wraps stubbed files and takes the answer to a prompt from a function of the test, while
 * runWatchingMacos hands back the record to check.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { LocalMountFs } from "../../disk-access/index.ts"
import { describeMacosFailure, withPlaceDiagnostics } from "./describeMacos.ts"
import { guardMacosPlaces } from "./guardMacosPlaces.ts"
import { type MacosAnswer, runWatchingMacos } from "./macosCalls.ts"
import { createPlaceKinds } from "./placeKinds.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// What a Mac says, with a share whose name is a trap.
const mountTable = `/dev/disk3s1s1 on / (apfs, sealed, local, read-only, journaled)
/dev/disk3s5 on /System/Volumes/Data (apfs, local, journaled, nobrowse, protect)
map auto_home on /System/Volumes/Data/home (autofs, automounted, nobrowse)
/dev/disk5s1 on /Volumes/Stick (msdos, local, nodev, nosuid, noowners)
//ada@nas._smb._tcp.local/team on /Volumes/Plans on paper (2026) (smbfs, nodev, nosuid, mounted by ada)`

const homeFolder = "/Users/ada"
const names = (path: string) => path.split("/").filter((name) => name !== "")

it("knows where in a Mac a path lies", async () => {
  const { load, kindOf } = createPlaceKinds({
    homeFolder,
    readMountTable: async () => mountTable
  })
  await load()
  // The paths below /System/Volumes/Data must come out as they would without that prefix. /Volumes
  // alone holds the volumes but is none of them, and /Users/adam only begins with the same letters
  // as the home.
  const kinds = Object.entries({
    "/Volumes/Plans on paper (2026)/a": "network_volume",
    "/Volumes/Stick/a": "external_volume",
    "/Volumes": "system",
    "/System/Volumes/Data/Volumes/Stick": "external_volume",
    "/System/Volumes/Data/Users/ada/desktop/a": "desktop",
    "/Users/ada/Library/Mobile Documents/a": "icloud_drive",
    "/Users/ada/work": "home",
    "/Users/adam/Desktop": "system"
  })
  expect(kinds.map(([path]) => [path, kindOf(names(path))])).toEqual(kinds)
})

it("goes on without a mount table that never comes", async () => {
  // This never settles, so only the timeout of 2000 ms can end load. The 10,000 ms below go well
  // past it.
  const readMountTable = vi.fn(() => new Promise<string>(() => {}))
  const { load, kindOf } = createPlaceKinds({ homeFolder, readMountTable })
  const loaded = Promise.all([load(), load()])
  await vi.advanceTimersByTimeAsync(10_000)
  await loaded
  expect(readMountTable).toHaveBeenCalledOnce()
  // With no mounts known, a share is taken for any other volume.
  expect(kindOf(names("/Volumes/Share/a"))).toBe("external_volume")
})

/** A Mac's folders, in which everything can be read once macOS lets us. */
function guard(enterPlace: (folder: string) => Promise<MacosAnswer>) {
  // The guard wraps the methods that the stub lacks as well, and those would fail only when
  // called. A test that uses more than lstat and list has to add them here.
  const files = {
    folder: { diskRoot: "/", toDisk: (path: string) => path },
    lstat: async () => null,
    list: async () => []
  } as unknown as LocalMountFs
  // Nobody calls load here, so the table is never read and there are no network mounts. The tests
  // below stay inside the home, where that makes no difference.
  const placeKinds = createPlaceKinds({ homeFolder, readMountTable: async () => mountTable })
  return guardMacosPlaces(files, { homeFolder, placeKinds, enterPlace })
}

const result = { content: [], structuredContent: {} }
/**
 * The record holds a place as the assistant names it, under the mount, while enterPlace gets the
 * path of the disk.
 */
const desktop = "/local-mount/Users/ada/Desktop"

it("stops a call at an open prompt, once, and says for what the user is asked", async () => {
  const asked: string[] = []
  const files = guard((folder) => {
    asked.push(folder)
    return new Promise(() => {})
  })
  // The run isn't awaited yet: it hangs at the prompt until the timers are moved on below.
  const run = runWatchingMacos(new AbortController().signal, async () => {
    // The folder itself can be seen without a question.
    await files.lstat("/Users/ada/Desktop")
    expect(asked).toEqual([])
    const startedAt = Date.now()
    await expect(files.list("/Users/ada/Desktop/a")).rejects.toThrow("EPERM")
    const waitedMs = Date.now() - startedAt
    // Downloads has a prompt of its own, but stoppedOn is set by now, so waitForAnswer gives up at
    // once and no time passes.
    await expect(files.list("/Users/ada/Downloads")).rejects.toThrow("EPERM")
    expect(Date.now() - startedAt).toBe(waitedMs)
  })
  await vi.advanceTimersByTimeAsync(60_000)
  const { record } = await run
  expect(record.stoppedOn).toEqual({ place: desktop })
  // Only the first is checked, as ask runs before waitForAnswer sees stoppedOn, and so Downloads
  // is asked about too.
  expect(asked[0]).toBe("/Users/ada/Desktop")
  const describe = (toolName: string) => describeMacosFailure({ toolName, result, record })
  expect(describe("file_system.write_file")?.content[0]?.text).toMatch(
    new RegExp(`may change files in \`${desktop}\`, so nothing changed`)
  )
  expect(describe("file_system.read_file")?.content[0]?.text).toContain("so nothing was read yet")
})

it("ends the wait of a call that is taken back", async () => {
  const cancelling = new AbortController()
  const files = guard(() => new Promise(() => {}))
  const run = runWatchingMacos(cancelling.signal, () =>
    files.list("/Users/ada/Desktop").catch(() => "ended")
  )
  // No timer is moved on here, so the abort alone has to end the wait. The listener is in place by
  // now, since the run goes on without a pause up to the race.
  cancelling.abort()
  expect((await run).result).toBe("ended")
})

it("tells of a refusal only when the call has failed", async () => {
  const files = guard(async (folder) => (folder.endsWith("Desktop") ? "refused" : "allowed"))
  const { record } = await runWatchingMacos(new AbortController().signal, async () => {
    await files.list("/Users/ada/Downloads")
    await expect(files.list("/Users/ada/Desktop")).rejects.toThrow("EPERM")
  })
  const toolName = "file_system.read_file"
  // The record holds the refusal in both cases. Only isError decides whether it replaces the
  // result.
  expect(describeMacosFailure({ toolName, result, record })).toBeNull()
  const failed = describeMacosFailure({ toolName, result: { ...result, isError: true }, record })
  expect(failed).toMatchObject({ structuredContent: { code: "blocked_by_macos" } })
  // Downloads was visited first, so the order of the kinds shows that they are sorted.
  expect(withPlaceDiagnostics(result, record)["_meta"]).toEqual({
    "oska/callDiagnostics": {
      placeKinds: ["desktop", "downloads"],
      macosAnswers: { downloads: "allowed", desktop: "refused" }
    }
  })
  // toBe asks for the very same object: with nothing to tell, no copy is made.
  expect(withPlaceDiagnostics(result, { placeKinds: new Set(), macosAnswers: {} })).toBe(result)
})
