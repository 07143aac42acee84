/*
 * Reads through a mount on a real temporary folder, as the assistant, and checks what it is given,
 * refused or told. The tests start from the same small tree: a shared folder with a note, a
 * protected file and three links, and beside it a file that is not shared. They open their own
 * mounts, with a read scope or an approved path where the case needs one, and name entries by
 * folder paths, in which the shared folder is "/".
 */
import { execFileSync } from "node:child_process"
import { mkdir, mkdtemp, realpath, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { createExcludedPaths, ReadScopeError } from "../../folder-rules/index.ts"
import { createRealNames, createSessionVolumes } from "../../mount-paths/index.ts"
import { openDiskFolder } from "../DiskFolder.ts"
import { createDiskResolver } from "../names/createDiskResolver.ts"
import { createLocalMountFs } from "./createLocalMountFs.ts"

let root: string

beforeEach(async () => {
  // The system's temporary folder can itself lie behind a link, as on macOS. The mount compares
  // resolved paths with its root, so with an unresolved root a link to a neighbour would seem to
  // lead out.
  root = await realpath(await mkdtemp(join(tmpdir(), "local-mount-")))
  await mkdir(join(root, "shared/notes"), { recursive: true })
  await writeFile(join(root, "shared/notes/a.txt"), "mine")
  await writeFile(join(root, "shared/.env"), "KEY=1")
  await writeFile(join(root, "outside.txt"), "theirs")
  await symlink("notes", join(root, "shared/latest"))
  await symlink(join(root, "shared/.env"), join(root, "shared/innocent.txt"))
  await symlink("../outside.txt", join(root, "shared/way-out.txt"))
})
afterEach(() => rm(root, { recursive: true, force: true }))

function openMount({
  isReadable = () => true,
  approved = ""
}: { readonly isReadable?: (path: string) => boolean; readonly approved?: string } = {}) {
  const diskRoot = join(root, "shared")
  return createLocalMountFs({
    folder: openDiskFolder(diskRoot),
    names: createRealNames({
      folderPath: diskRoot,
      resolve: createDiskResolver(),
      volumes: createSessionVolumes()
    }),
    isAgent: true,
    rules: {
      excludedPaths: createExcludedPaths({
        diskRoot,
        excludedPaths: [],
        settingsExcludedPaths: [],
        oskaDataFolders: []
      }),
      approvedFiles: { isApproved: (path) => path === approved },
      readScope: {
        isReadable,
        isVisible: isReadable,
        refusalOf: (path) => new ReadScopeError(path)
      }
    }
  })
}

const text = async (bytes: Promise<Uint8Array>) => Buffer.from(await bytes).toString()

it("follows a link below the mount, and judges what it leads to", async () => {
  const mount = openMount()
  expect(await text(mount.readFile("/latest/a.txt"))).toBe("mine")
  expect((await mount.list("/latest")).map(({ name }) => name)).toEqual(["a.txt"])
  // The refusal names the target: the link's own path passes the rules, the disk answers ELOOP,
  // and the resolved "/.env" is judged in a second round.
  await expect(mount.readFile("/innocent.txt")).rejects.toThrow("/local-mount/.env: ")
  await expect(mount.readFile("/way-out.txt")).rejects.toThrow("leads out of the shared folders")
  // The approval names the target, since that is the path the rules hold back.
  expect(await text(openMount({ approved: "/.env" }).readFile("/innocent.txt"))).toBe("KEY=1")
})

it("shows where a link leads without a path of the disk", async () => {
  const mount = openMount()
  expect(await mount.readLink("/latest")).toBe("notes")
  expect(await mount.readLink("/innocent.txt")).toBe(".env")
  await symlink(root, join(root, "shared/up"))
  // One target is relative, the other absolute. From "/", "../outside.txt" joins to
  // "/outside.txt", which is no longer below "/local-mount".
  for (const link of ["/way-out.txt", "/up"]) {
    expect(await mount.readLink(link)).toBe("/outside-the-shared-folders")
  }
})

it("reads nothing outside the read scope, and lists it neither", async () => {
  const mount = openMount({ isReadable: (path) => path.startsWith("/notes") })
  expect(await text(mount.readFile("/notes/a.txt"))).toBe("mine")
  // "/" does not start with "/notes", so the listing is refused before the disk is asked.
  await expect(mount.list("/")).rejects.toBeInstanceOf(ReadScopeError)
})

it.skipIf(process.platform === "win32")("never waits at a pipe", async () => {
  // Nobody writes to this pipe, so a plain blocking open for reading would wait without end.
  execFileSync("mkfifo", [join(root, "shared/pipe")])
  await expect(openMount().readFile("/pipe")).rejects.toThrow("EINVAL: not a regular file")
})
