/*
 * Exercises the Windows layer without needing Windows. Walks, removals, the change registry and
 * whole drives run against an addon in memory, while files opened by path are real ones in a
 * temporary folder. `DRIVE` is the tree that the memory tests share, and `capture` fills a
 * registry from it in the order that a change set needs. Several tests end with `countOpen`, which
 * shows whether handles were left behind on success and on failure alike.
 */
import {
  linkSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { describe, expect, it, onTestFinished } from "vitest"
import { captureWindowsFolders } from "./captureWindowsFolders.ts"
import { openCheckedWindowsFile, readWindowsFile, writeWindowsFile } from "./checkedWindowsFiles.ts"
import { createNativeDisks } from "./createNativeDisks.ts"
import { createWindowsChangeRegistry } from "./createWindowsChangeRegistry.ts"
import { createMemoryAddon } from "./fixtures/memoryAddon.ts"
import type { NativeDirectory } from "./NativeAddon.ts"
import { removeWindowsNativeEntry, setWindowsNativeDirectoryMetadata } from "./nativeChanges.ts"
import {
  type NativeEntryFacts,
  withWindowsNativeDirectorySync,
  withWindowsNativeEntry
} from "./nativeWalks.ts"
import { nativeMetadataUpdate, toWindowsHandleStat } from "./windowsMetadata.ts"
import { hasNativeApi, windowsNativeAddon } from "./windowsNativeAddon.ts"

/**
 * Objects are folders and strings are the text of files, except "->", which makes a link.
 */
const DRIVE = { Docs: { "a.txt": "a", Inner: { "b.txt": "b", link: "->" } }, Other: {} }
/**
 * Matches `new Date(0)` in Windows file time. That counts in steps of 100 nanoseconds, so one
 * millisecond adds 10_000n.
 */
const EPOCH = 116_444_736_000_000_000n

/**
 * Has the expected key but nothing behind it, so it must be turned down as the wrong addon.
 */
const load = () => ({ Directory: {} })
const visit = ({ storedNames }: NativeEntryFacts) => storedNames
const fail = () => Promise.reject(new Error("The visitor failed."))

/** Captures a way from the drive's root down, as a change set does. */
async function capture(root: NativeDirectory, names: readonly string[]) {
  const registry = createWindowsChangeRegistry()
  const facts: NativeEntryFacts[] = []
  // Runs up to and including the full length, so three names give four captures: the root at 0 and
  // the last entry at 3. This order is needed because each capture checks the folders above it.
  for (let depth = 0; depth <= names.length; depth++) {
    await withWindowsNativeEntry(root, names.slice(0, depth), (found) => {
      const { identity } = found.metadata
      facts.push(found)
      const path = ["/C", ...found.storedNames].join("/")
      // The pin repeats the identity from the metadata, as the registry refuses a pin that holds
      // another entry.
      registry.captureExisting(path, "/C", found, { identity: () => identity, close: () => {} })
    })
  }
  return { registry, facts }
}

function aFile() {
  const folder = mkdtempSync(join(tmpdir(), "windows-"))
  // Registered before anything else can fail, so the folder goes away after a failed test too.
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const path = join(folder, "a.txt")
  writeFileSync(path, "old")
  return { folder, path }
}

describe("the native addon", () => {
  it("is loaded on Windows only, by a whole path, and only if it is the right one", () => {
    // On another platform neither the path nor the module matters.
    expect(windowsNativeAddon({ platform: "linux", addonPath: "x", load })).toBeNull()
    for (const addonPath of [undefined, "native.node"]) {
      // `load` gives a wrong module here as well, so getting this message shows that the path is
      // judged first.
      expect(() => windowsNativeAddon({ platform: "win32", addonPath, load })).toThrow(
        "Windows Files Layer requires an absolute native addon path"
      )
    }
    expect(() =>
      windowsNativeAddon({ platform: "win32", addonPath: "C:\\native.node", load })
    ).toThrow("not the one")
    expect(hasNativeApi(null)).toBe(false)
  })
})

describe("metadata", () => {
  // The id's bytes count up from 0 to 15, so any mix-up in their order shows in the results.
  const metadata = {
    kind: "File",
    identity: { volume: 7n, id: Uint8Array.from({ length: 16 }, (_, index) => index) },
    size: 3n,
    lastWriteTime: EPOCH,
    attributes: 1
  } as const

  it("becomes the layer's own record", () => {
    // Attribute 1 marks the entry as read-only, hence 0o444 in the mode. In `ino` the first byte
    // of the id is the lowest one, so the digits run from 0f down to 00, while `identity` writes
    // the bytes in their own order.
    expect(toWindowsHandleStat(metadata)).toMatchObject({
      isFile: true,
      mode: 0o100444,
      size: 3,
      mtime: new Date(0),
      dev: 7n,
      ino: 0x0f0e0d0c0b0a09080706050403020100n,
      identity: "windows:7:000102030405060708090a0b0c0d0e0f"
    })
    expect(toWindowsHandleStat({ ...metadata, kind: "Directory", attributes: 0 }).mode).toBe(
      0o040777
    )
    // One above the largest whole number that a plain number holds without gaps.
    expect(() => toWindowsHandleStat({ ...metadata, size: 2n ** 53n })).toThrow(
      "EFBIG: file size exceeds exact filesystem metadata range"
    )
  })

  it("goes back with the times and the one right that Windows has", () => {
    // A mode without write bits becomes read-only. The 1.9 ms are cut to 1 ms, which is 10,000
    // steps after the epoch.
    expect(nativeMetadataUpdate({ mode: 0o444, times: { atimeMs: 0, mtimeMs: 1.9 } })).toEqual({
      readOnly: true,
      lastAccessTime: EPOCH,
      lastWriteTime: EPOCH + 10_000n
    })
    expect(() => nativeMetadataUpdate({ times: { atimeMs: NaN, mtimeMs: 0 } })).toThrow("EINVAL")
  })
})

describe("walks by handle", () => {
  it("tell which name leads nowhere, and leave nothing open", async () => {
    const { addon, countOpen } = createMemoryAddon({ C: DRIVE })
    const root = addon.Directory.openDrive("C")
    // Names are asked for in another casing and come back as they are stored.
    expect(await withWindowsNativeEntry(root, ["docs", "INNER", "b.txt"], visit)).toEqual({
      type: "found",
      value: ["Docs", "Inner", "b.txt"]
    })
    expect(await withWindowsNativeEntry(root, ["Docs", "gone", "b.txt"], visit)).toEqual({
      type: "missing",
      index: 1
    })
    // The visitor fails later, as a rejected promise, and the handles have to be closed all the
    // same.
    await expect(withWindowsNativeEntry(root, ["Docs"], fail)).rejects.toThrow("visitor")
    const names = withWindowsNativeDirectorySync(root, ["docs"], ({ lookup }) => lookup("INNER"))
    expect(names).toEqual({ type: "found", value: { name: "Inner", isFolder: true } })
    await expect(withWindowsNativeEntry(root, ["a/b"], visit)).rejects.toThrow("EINVAL")
    // The one handle left is the root opened at the start, which the walks don't own.
    expect(countOpen()).toBe(1)
  })

  it("remove the very entry that was checked, and say when nobody knows", async () => {
    const { addon } = createMemoryAddon({ C: DRIVE })
    const root = addon.Directory.openDrive("C")
    const target = { root, mountPrefix: "/C", components: ["docs", "A.txt"] }
    const remove = (didRemove = () => {}) =>
      removeWindowsNativeEntry({ target, check: () => {}, didRemove })
    // The deletion itself works and only recording it fails. The message has the stored names,
    // although "docs" and "A.txt" were asked for.
    await expect(
      remove(() => {
        throw new Error("The journal is full.")
      })
    ).rejects.toThrow(
      "EIO: Windows deletion completed but its recorded state could not be updated; inspect '/local-mount/C/Docs/a.txt'"
    )
    // Nothing is found the second time, which proves that the first call did delete the entry in
    // spite of its error.
    await expect(remove()).rejects.toThrow("ENOENT")
  })

  it("set the metadata of folders only", async () => {
    const { addon } = createMemoryAddon({ C: DRIVE })
    const root = addon.Directory.openDrive("C")
    const set = (...components: readonly string[]) =>
      setWindowsNativeDirectoryMetadata({
        target: { root, mountPrefix: "/C", components },
        update: { readOnly: true },
        check: () => {}
      })
    await set("Docs")
    // A fresh walk reads the attribute back, so the change is seen on the drive and not just in
    // the handle that made it.
    const found = await withWindowsNativeEntry(
      root,
      ["Docs"],
      ({ metadata }) => metadata.attributes
    )
    expect(found).toEqual({ type: "found", value: 1 })
    // The same call on a file is refused, even though the file exists.
    await expect(set("Docs", "a.txt")).rejects.toThrow("ENOTDIR")
  })
})

describe("the change registry", () => {
  it("finds out when an entry, or a folder on the way, is another by now", async () => {
    const root = createMemoryAddon({ C: DRIVE }).addon.Directory.openDrive("C")
    const { registry, facts } = await capture(root, ["Docs", "Inner", "b.txt"])
    // The root, Docs and Inner come before it.
    const [, , , file] = facts
    registry.assertEntry("/C/Docs/Inner/b.txt", file!)

    // The same names in another volume: everything has other ids.
    const twin = createMemoryAddon({ C: { First: "", ...DRIVE } }).addon.Directory.openDrive("C")
    const { facts: others } = await capture(twin, ["Docs", "Inner", "b.txt"])
    // Path and names are the same here; only the identities tell the two files apart.
    expect(() => registry.assertEntry("/C/Docs/Inner/b.txt", others[3]!)).toThrow("EACCES")
    // The file's own facts are right and only its ancestors are swapped, so this fails by the
    // check of the way alone.
    expect(() =>
      registry.assertEntry("/C/Docs/Inner/b.txt", { ...file!, ancestors: others[3]!.ancestors })
    ).toThrow("EACCES")
  })

  it("lets go of all below a removed folder, and takes no copy with a link in it", async () => {
    const root = createMemoryAddon({ C: DRIVE }).addon.Directory.openDrive("C")
    // Stops at Inner: the file and the link below it are never captured, yet they can be judged as
    // parts of a copy of Docs.
    const { registry, facts } = await capture(root, ["Docs", "Inner"])
    const { assertCopySource } = registry.operations
    await withWindowsNativeEntry(root, ["Docs", "Inner", "b.txt"], (file) =>
      assertCopySource("/C/Docs", "/C/Docs/Inner/b.txt", file)
    )
    // The link lies in the same folder as the accepted file, so its kind is what makes the
    // difference.
    await withWindowsNativeEntry(root, ["Docs", "Inner", "link"], (link) => {
      expect(() => assertCopySource("/C/Docs", "/C/Docs/Inner/link", link)).toThrow("EACCES")
    })
    // Only Docs is named, but Inner, which is `facts[2]`, has to go with it.
    registry.retire("/C/Docs", "removed")
    expect(() => registry.assertEntry("/C/Docs/Inner", facts[2]!)).toThrow("EACCES")
    registry.close()
    // The root was not retired, so nothing but the closing explains this refusal.
    expect(() => registry.assertEntry("/C", facts[0]!)).toThrow("EACCES")
  })
})

it("captures folders by what their names led to", () => {
  const { addon, countOpen } = createMemoryAddon({ C: DRIVE })
  // The first path mixes casing, dots and a trailing backslash, and still leads to Docs and Inner.
  // The second leads nowhere and keeps its place as null. The third tries to climb above the root
  // and stays there.
  const [folder, gone, root] = captureWindowsFolders(addon, [
    "c:\\Docs\\.\\Other\\..\\inner\\",
    "C:\\gone",
    "C:\\.."
  ])
  expect(folder?.components.map(({ name }) => name)).toEqual(["Docs", "Inner"])
  expect(gone).toBeNull()
  expect(root).toMatchObject({ drive: "C", rootSource: "\\Device\\VolumeC", components: [] })
  // One path that isn't absolute fails the whole call, although the other is fine.
  expect(() => captureWindowsFolders(addon, ["C:\\Docs", "D:relative"])).toThrow("EINVAL")
  // Zero, because here even the root is opened and closed by the call itself.
  expect(countOpen()).toBe(0)
})

it("shows a drive below its letter, as far as it may be read", async () => {
  const { addon, countOpen } = createMemoryAddon({ C: DRIVE })
  // Just enough for the two entries in Docs.
  const disks = createNativeDisks(addon, { maxEntries: 2 })
  const disk = disks.disk("C", {
    // Judges the stored name, which is why "/C/other" is refused below in spite of its lower case.
    checkRead(filePath, { storedNames }) {
      if (storedNames[0] === "Other") throw new Error(`EACCES: not for you, '${filePath}'`)
    }
  })
  expect(await disk.readdir("/C/docs")).toMatchObject([{ name: "a.txt" }, { name: "Inner" }])
  expect(await disk.readStat("/C/docs/gone")).toBeNull()
  await expect(disk.readdir("/C/other")).rejects.toThrow("EACCES")
  // The failure starts out with '/gone' and reaches the caller with the mount path and the drive
  // put before it.
  await expect(disk.readdir("/C/gone")).rejects.toThrow("scandir '/local-mount/C/gone'")
  disks.close()
  expect(countOpen()).toBe(0)
  // `rootFor` throws at once instead of rejecting, so it is wrapped in a function.
  expect(() => disks.rootFor("C")).toThrow("Windows filesystem session is closed")
})

describe("files that are opened by path", () => {
  it("leave the text under their other names alone", async () => {
    const { folder, path } = aFile()
    const other = join(folder, "other")
    // A hard link: both names share one content, so writing in place would change the text under
    // "other" too.
    linkSync(path, other)
    await writeWindowsFile({ diskPath: path, bytes: Buffer.from("+new"), append: true })
    // The appended text follows what was there, but only under the name that was written.
    expect([readFileSync(path, "utf8"), readFileSync(other, "utf8")]).toEqual(["old+new", "old"])
    await writeWindowsFile({ diskPath: path, bytes: Buffer.from("new"), append: false })
    expect(readFileSync(path, "utf8")).toBe("new")
    // Nothing temporary stays behind in the folder.
    expect(readdirSync(folder)).toEqual(["a.txt", "other"])
  })

  it("are the ones that were seen, and not too large", async () => {
    const { folder, path } = aFile()
    // "old" has exactly three bytes, so a file of the limit's own size may still be read, and a
    // limit of 2 is too small.
    const limits = { maxFileReadBytes: 3 }
    expect(String(await readWindowsFile(path, limits))).toBe("old")
    await expect(readWindowsFile(path, { maxFileReadBytes: 2 })).rejects.toThrow("EFBIG")
    await expect(readWindowsFile(folder, limits)).rejects.toThrow("cannot open a non-file")
    // An identity that the file doesn't have, as if another one had taken its place since it was
    // seen.
    const seen = { isFile: true, identity: "real:1:1" }
    await expect(openCheckedWindowsFile(path, 0, seen)).rejects.toThrow("file identity changed")
    symlinkSync(path, join(folder, "link"))
    // The link's target was readable a moment ago, so the refusal is about the link itself.
    await expect(readWindowsFile(join(folder, "link"), limits)).rejects.toThrow("EACCES")
  })
})
