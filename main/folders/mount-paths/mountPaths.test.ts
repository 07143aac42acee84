/*
 * Checks the translation between mount paths and disk paths, and the comparison of names, mainly
 * through tables of cases. Up to the last test everything works on text alone: the roots are made
 * up, and each root picks posix or win32 rules by its own form, so the Windows rows hold on any
 * machine. The last test needs real files, because only the disk can tell whether two spellings
 * are one name. For it a fresh temporary folder is made before each test and removed after it.
 */
import { link, mkdir, mkdtemp, rm, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import {
  FULL_FOLDING,
  type NameFolding,
  NO_FOLDING
} from "#shared/desktop/files-layer/MountedRoot.ts"
import { createMountedFolders, matchFolders, toFoldedSegments } from "./folderNames.ts"
import { requireFolderDiskPath, toDiskPath, toLocalMountPath } from "./mountPaths.ts"
import { foldName, isSameName } from "./nameFolding.ts"
import { probeNameFolding } from "./probeNameFolding.ts"
import { createSessionVolumes } from "./sessionVolumes.ts"

const home = "/Users/me"
const windowsHome = "C:\\Users\\Me"
const drives = { drives: ["C", "D"] }

// With drives as the root, the first name has to match a listed letter exactly, so "c" finds
// nothing although "C" is there. The bare mount gives null too, as no single disk folder stands
// for several drives.
it.each([
  { root: home, mount: "/local-mount", disk: home },
  { root: home, mount: "/local-mount/a/./b//c", disk: "/Users/me/a/b/c" },
  { root: home, mount: "/local-mountain/a", disk: null },
  { root: "/", mount: "/local-mount/etc", disk: "/etc" },
  { root: windowsHome, mount: "/local-mount/a/b", disk: "C:\\Users\\Me\\a\\b" },
  { root: drives, mount: "/local-mount/C", disk: "C:\\" },
  { root: drives, mount: "/local-mount/D/Work/a.txt", disk: "D:\\Work\\a.txt" },
  { root: drives, mount: "/local-mount/c/x", disk: null },
  { root: drives, mount: "/local-mount", disk: null }
])("$mount below $root is $disk", ({ root, mount, disk }) => {
  expect(toDiskPath(mount, root)).toBe(disk)
})

it.each([
  { root: home, disk: "/Users/me/a/b", mount: "/local-mount/a/b" },
  { root: home, disk: home, mount: "/local-mount" },
  { root: home, disk: "/Users/meg/x", mount: null },
  { root: home, disk: "/Users", mount: null },
  { root: home, disk: "..a", mount: null },
  { root: home, disk: "/Users/me/..a", mount: "/local-mount/..a" },
  { root: windowsHome, disk: "c:\\Users\\Me\\x", mount: "/local-mount/x" },
  { root: windowsHome, disk: "C:\\users\\me\\x", mount: null },
  { root: windowsHome, disk: "D:\\Users\\Me\\x", mount: null },
  { root: drives, disk: "c:\\data", mount: "/local-mount/C/data" },
  { root: drives, disk: "D:\\", mount: "/local-mount/D" },
  { root: drives, disk: "E:\\data", mount: null }
])("$disk below $root is seen as $mount", ({ root, disk, mount }) => {
  expect(toLocalMountPath(disk, root)).toBe(mount)
})

// "..\..\x" is a single name to posix.normalize, so the check for leaving the mount lets it pass,
// and the backslash is what gets it refused.
it.each([
  { root: home, path: "/local-mount/../etc/passwd" },
  { root: home, path: "/local-mount/a/../../x" },
  { root: home, path: "/local-mount/a\0b" },
  { root: windowsHome, path: "/local-mount/..\\..\\x" },
  { root: windowsHome, path: "/local-mount/notes.txt:stream" },
  { root: drives, path: "/local-mount/C/aux.txt" },
  { root: drives, path: "/local-mount/C/notes.txt." }
])("refuses $path", ({ root, path }) => {
  expect(() => toDiskPath(path, root)).toThrow(/^EINVAL: /)
})

it("names a drive that is away as the assistant sees it", () => {
  expect(() => requireFolderDiskPath("/E/x", drives)).toThrow(
    expect.objectContaining({
      code: "ENOENT",
      message: "ENOENT: drive unavailable, '/local-mount/E/x'"
    })
  )
})

it.each([
  { names: ["a", "b", "c"], isWithin: true, isAbove: false },
  { names: ["a"], isWithin: false, isAbove: true },
  { names: ["a", "b"], isWithin: true, isAbove: false },
  { names: ["x"], isWithin: false, isAbove: false },
  { names: ["a", "B"], isWithin: false, isAbove: false }
])("$names beside the folder a/b", ({ names, ...match }) => {
  // One folder, two levels deep. ["a"] runs out before the folder does and so leads to it; ["a",
  // "b", "c"] still has a name left after both levels and so lies within.
  const folders = [
    [
      { name: "a", holder: "/m" },
      { name: "b", holder: "/m/a" }
    ]
  ]
  expect(matchFolders({ names, folders, foldingIn: () => undefined })).toEqual(match)
})

function foldingIn(folder: string): NameFolding {
  return folder === "/home/usb" ? FULL_FOLDING : NO_FOLDING
}

it("compares each name by the rules of the folder that holds it", () => {
  const folders = createMountedFolders({ diskRoot: "/home", folders: ["/home/usb/Notes"] })
  // "usb" is held by /home, which doesn't fold, while "Notes" is held by /home/usb, which does.
  // That is why NOTES matches here and USB doesn't below.
  expect(folders.isOneOf("/usb/NOTES", foldingIn)).toBe(true)
  expect(folders.isOneOf("/USB/Notes", foldingIn)).toBe(false)
  expect(toFoldedSegments("/home/usb/Notes", foldingIn).map(({ folded }) => folded)).toEqual([
    "home",
    "usb",
    "notes"
  ])
})

it("folds letter by letter, as disks do", () => {
  expect(isSameName("R\u00e9sum\u00e9.TXT", "re\u0301sume\u0301.txt", FULL_FOLDING)).toBe(true)
  // Both sigmas have the same capital, and folding goes up before it goes down, so the final form
  // ends as the ordinary one.
  expect(isSameName("\u039f\u03a3", "\u03bf\u03c2", FULL_FOLDING)).toBe(true)
  // The capital of "ß" is two letters long, and a change of length is dropped, so the letter stays
  // as it is.
  expect(isSameName("stra\u00dfe", "strasse", FULL_FOLDING)).toBe(false)
  expect(foldName("A\u00e9", NO_FOLDING)).toBe("A\u00e9")
})

let folder = ""
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), "oska-names-"))
})
afterEach(() => rm(folder, { recursive: true }))

it("finds out on the disk whether two spellings are one name", async () => {
  // Digits have no other case or normal form. The folder needs such a name as well as the file,
  // since the probe also tries the folder's own name in its parent.
  const numbers = join(folder, "123")
  await mkdir(numbers)
  await writeFile(join(numbers, "456"), "")
  // Nothing here has another spelling.
  expect(probeNameFolding({ folderPath: numbers })).toEqual({})

  await writeFile(join(folder, "notes"), "")
  // A second name of the same file looks like a volume that folds, and is not to be told from one.
  await link(join(folder, "notes"), join(folder, "NOTES"))
  // The other rule is absent rather than false: "notes" has no second normal form to look up.
  expect(probeNameFolding({ folderPath: folder, name: "notes" })).toEqual({ isCaseFolded: true })
  // Writing to NOTES while it is still a link would change the shared file and leave both names
  // with one identity.
  await rm(join(folder, "NOTES"))
  await writeFile(join(folder, "NOTES"), "another file")
  expect(probeNameFolding({ folderPath: folder, name: "notes" })).toEqual({ isCaseFolded: false })
  // Nothing on this volume has told about normal forms, so that half of the answer is filled in
  // from NO_FOLDING.
  expect(createSessionVolumes().probeFoldingIn(folder)).toEqual(NO_FOLDING)
})
