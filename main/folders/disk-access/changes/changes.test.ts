/*
 * Runs `checkChange` of a disk folder against a real temporary folder, built anew for each test
 * and removed afterwards, and compares the refusals by their message.
 */
import { mkdir, mkdtemp, realpath, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, describe, expect, it } from "vitest"
import { openDiskFolder } from "../DiskFolder.ts"

let root: string

beforeEach(async () => {
  // The temporary folder can itself lie behind a link, as on macOS, and the disk layer follows
  // none on the way.
  root = await realpath(await mkdtemp(join(tmpdir(), "changes-")))
  await mkdir(join(root, "notes"))
  await writeFile(join(root, "notes/a.txt"), "mine", { mode: 0o640 })
  await symlink("a.txt", join(root, "notes/link"))
})
afterEach(() => rm(root, { recursive: true, force: true }))

describe("before a change is noted, the disk", () => {
  // For "rm" only the parent folder is checked, so the refusal names '/gone' and not the file.
  // "utimes" asks for the owner, which a folder passes, while "append" opens the path for writing.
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
  it.skipIf(process.geteuid?.() === 0)("refuses what belongs to somebody else", async () => {
    // Each call meets another check: opening the file, its owner, and the rights of `/etc`.
    const { checkChange } = openDiskFolder("/")
    for (const syscall of ["write", "chmod", "rm"]) {
      await expect(checkChange("/etc/hosts", syscall)).rejects.toThrow("EACCES: ")
    }
  })
})
