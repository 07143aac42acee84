/*
 * Asks the resolver for names in a real temporary folder and checks the stored name that comes
 * back, first by the real path, then by listing. A hard link plays the part of a second spelling,
 * while an injected realpath and readdir decide which way is taken and count the readings. The
 * last test relies on the disk's own answers.
 */
import { link, mkdir, mkdtemp, realpath, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { createDiskResolver } from "./createDiskResolver.ts"

let folder: string

beforeEach(async () => {
  folder = await realpath(await mkdtemp(join(tmpdir(), "names-")))
  await writeFile(join(folder, "README"), "")
  await mkdir(join(folder, "Notes"))
})
afterEach(() => rm(folder, { recursive: true, force: true }))

/** Two names of one entry look as one name does on a volume that ignores case. */
async function ignoreCase() {
  // On Linux the resolver returns the asked spelling at once unless the probe finds that case is
  // ignored; two names with one identity make it look so.
  await link(join(folder, "README"), join(folder, "readme"))
  return (names: readonly string[]) => names.filter((name) => name !== "readme")
}

it("finds the stored name by the real path", async () => {
  await ignoreCase()
  const stored = () => join(folder, "README")
  expect(createDiskResolver({ realpath: stored })(folder, "readme")).toEqual({
    name: "README",
    isFolder: false
  })
})

/**
 * With no real path to be had, the name can come only from the listing.
 */
const knowNoRealPath = () => {
  throw new Error("ENOENT")
}

it("reads a folder once while it stays as it is, and again when it has changed", async () => {
  const hideSecond = await ignoreCase()
  const readdir = vi.fn(() => hideSecond(["Notes", "README", "readme"]))
  const resolve = createDiskResolver({ realpath: knowNoRealPath, readdir })
  expect(resolve(folder, "readme")?.name).toBe("README")
  resolve(folder, "readme")
  expect(readdir).toHaveBeenCalledTimes(1)
  // A new entry changes the folder's times, so the kept listing no longer matches its stamp.
  await writeFile(join(folder, "new.txt"), "")
  resolve(folder, "readme")
  expect(readdir).toHaveBeenCalledTimes(2)
})

it("gives a link's own name, and nothing for what is missing", async () => {
  await symlink("README", join(folder, "link"))
  const resolve = createDiskResolver()
  expect(resolve(folder, "link")).toEqual({ name: "link", isFolder: false })
  expect(resolve(folder, "Notes")).toEqual({ name: "Notes", isFolder: true })
  expect(resolve(folder, "missing")).toBeNull()
  // A file on the way gives ENOTDIR, which counts as missing and not as unknown.
  expect(resolve(join(folder, "README"), "below")).toBeNull()
})
