import { constants } from "node:fs"
import { link, mkdir, mkdtemp, readFile, realpath, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, describe, expect, it } from "vitest"
import { openDiskFolder } from "../DiskFolder.ts"
import { toHandleStat } from "../HandleStat.ts"
import { fillCopy } from "./fillCopy.ts"
import { openEntry } from "./openEntry.ts"

let root: string

beforeEach(async () => {
  root = await realpath(await mkdtemp(join(tmpdir(), "changes-")))
  await mkdir(join(root, "notes"))
  await writeFile(join(root, "notes/a.txt"), "mine", { mode: 0o640 })
  await symlink("a.txt", join(root, "notes/link"))
})
afterEach(() => rm(root, { recursive: true, force: true }))

describe("before a change is noted, the disk", () => {
  it.each([
    { syscall: "write", path: "/notes/a.txt", refusal: null },
    { syscall: "rm", path: "/notes/a.txt", refusal: null },
    { syscall: "rm", path: "/gone/a.txt", refusal: "ENOENT: rm '/gone'" },
    { syscall: "utimes", path: "/notes", refusal: null },
    { syscall: "append", path: "/notes", refusal: "EISDIR: append '/notes'" },
    {
      syscall: "write",
      path: "/notes/link",
      refusal: "EACCES: permission denied, '/notes/link' is a symlink"
    }
  ])("answers to $syscall of $path: $refusal", async ({ syscall, path, refusal }) => {
    const check = openDiskFolder(root).checkChange(path, syscall)
    if (refusal === null) await check
    else await expect(check).rejects.toThrow(refusal)
  })

  // The system refuses nothing to its administrator.
  it.skipIf(process.getuid?.() === 0)("refuses what belongs to somebody else", async () => {
    const { checkChange } = openDiskFolder("/")
    for (const syscall of ["write", "chmod", "rm"]) {
      await expect(checkChange("/etc/hosts", syscall)).rejects.toThrow("EACCES: ")
    }
  })
})

it("makes a whole copy of a file that has other names", async () => {
  await link(join(root, "notes/a.txt"), join(root, "other-name"))
  const folder = openDiskFolder(root)
  const opened = await openEntry({ folder, diskRoot: root, virtualPath: "/notes/a.txt" })
  if (opened === null) expect.fail("a.txt can't be opened")
  expect(opened).toMatchObject({ hasOtherLinks: true, mode: 0o100640 })
  const original = toHandleStat(await opened.handle.stat({ bigint: true }))
  const stat = await fillCopy({
    staged: await folder.open("/staged", constants.O_WRONLY | constants.O_CREAT, 0o600),
    source: opened.handle,
    original,
    metadata: { mode: 0o600 }
  })
  await opened.handle.close()
  expect([stat.mode, stat.times.mtimeMs]).toEqual([0o100600, original.times.mtimeMs])
  expect(await readFile(join(root, "staged"), "utf8")).toBe("mine")
})

it("opens no entry that took the place of the one it looked at", async () => {
  const folder = openDiskFolder(root)
  const aside = { lstat: () => folder.lstat("/notes") }
  const asked = { diskRoot: root, virtualPath: "/notes/a.txt" }
  await expect(openEntry({ ...asked, folder: aside })).rejects.toThrow(
    "EACCES: file identity changed, '/notes/a.txt'"
  )
  await expect(openEntry({ ...asked, virtualPath: "/notes/link", folder })).rejects.toThrow(
    "EACCES: cannot change a symbolic link, '/notes/link'"
  )
})
