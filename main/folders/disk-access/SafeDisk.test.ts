/*
 * Runs SafeDisk against real files in a temporary folder and checks that links, taken names and
 * swapped folders don't lead an operation to the wrong entry. Most tests run twice, with the
 * entrance this machine gets and with the one that works by paths. Two more use a watched entrance
 * to swap folders in the middle of an operation.
 */
import { constants, linkSync, readFileSync, renameSync, statSync } from "node:fs"
import { mkdir, mkdtemp, readdir, readFile, rm, symlink, writeFile } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, describe, expect, it } from "vitest"
import { createEntrance, type DiskEntrance, pathEntrance } from "./enterFolder.ts"
import { toSeenEntry } from "./HandleStat.ts"
import { createSafeDisk, type SafeDisk } from "./SafeDisk.ts"

/**
 * Made anew before each test and removed after it, so a test may move or delete whatever it likes
 * below it.
 */
let root: string

beforeEach(async () => {
  root = await mkdtemp(join(tmpdir(), "safe-disk-"))
  await mkdir(join(root, "shared/notes"), { recursive: true })
  await mkdir(join(root, "outside"))
  await writeFile(join(root, "shared/notes/a.txt"), "mine")
  await writeFile(join(root, "outside/secret.txt"), "secret")
  // One link leads to a folder and one to a file, since a link on the way and a link at the end of
  // a path are separate cases.
  await symlink(join(root, "outside"), join(root, "shared/way-out"))
  await symlink(join(root, "outside/secret.txt"), join(root, "shared/link.txt"))
})
afterEach(() => rm(root, { recursive: true, force: true }))

/** Tells where the system stands between the steps of an operation. */
function watched({ enterFolder, pinEntry }: DiskEntrance, onEntered: () => void): DiskEntrance {
  return {
    pinEntry,
    async enterFolder(folder) {
      const entered = await enterFolder(folder)
      // Runs once the folder is entered but before the caller gets it, which is the moment when a
      // swap does the most harm.
      onEntered()
      return entered
    }
  }
}

const times = { atimeMs: 1_000, mtimeMs: 2_000 }
/**
 * Each is run with a path that is itself a link to a folder, so the link lies in the middle of the
 * path, or at its end when listing.
 */
const operations: readonly {
  readonly what: string
  readonly run: (disk: SafeDisk, path: string) => Promise<unknown>
}[] = [
  { what: "create a file", run: (disk, path) => disk.createFile(`${path}/new`, 0o600) },
  { what: "create a folder", run: (disk, path) => disk.createFolder(`${path}/new`, 0o700) },
  { what: "create a link", run: (disk, path) => disk.createSymlink(`${path}/new`, "x") },
  { what: "write", run: (disk, path) => disk.open(`${path}/secret.txt`, constants.O_WRONLY) },
  { what: "remove a file", run: (disk, path) => disk.removeFile(`${path}/secret.txt`) },
  { what: "set a mode", run: (disk, path) => disk.setMode(`${path}/secret.txt`, 0) },
  { what: "set times", run: (disk, path) => disk.setTimes(`${path}/secret.txt`, times) },
  { what: "move in", run: (disk, path) => disk.rename(`${path}/../notes/a.txt`, `${path}/new`) },
  { what: "list", run: (disk, path) => disk.list(path) }
]

describe.each([
  { machine: "this machine", entrance: createEntrance() },
  { machine: "one without handles of folders", entrance: pathEntrance }
])("on $machine", ({ entrance }) => {
  it.each(operations)("follows no link to $what", async ({ run }) => {
    const disk = createSafeDisk({ entrance })
    // The error alone would not do: an operation could change the target and fail afterwards. So
    // the outside folder and its file are looked at too.
    await expect(run(disk, join(root, "shared/way-out"))).rejects.toMatchObject({ code: "ELOOP" })
    expect(await readdir(join(root, "outside"))).toEqual(["secret.txt"])
    expect(await readFile(join(root, "outside/secret.txt"), "utf8")).toBe("secret")
  })

  it("opens, copies and changes no entry through a link at the end of its path", async () => {
    const disk = createSafeDisk({ entrance })
    const link = join(root, "shared/link.txt")
    // Read by the file's own path, to compare the link's target before and after.
    const before = statSync(join(root, "outside/secret.txt"))
    await expect(disk.open(link, constants.O_RDONLY)).rejects.toMatchObject({ code: "ELOOP" })
    await expect(disk.copyFile(link, join(root, "shared/copy"))).rejects.toThrow("ELOOP")
    await expect(disk.setMode(link, 0o777)).rejects.toThrow("ELOOP")
    // Times and removal act on the link itself, so these two succeed where opening, copying and
    // setting a mode fail. Had the times followed the link, the target's mtimeMs would be 2000.
    await disk.setTimes(link, times)
    await disk.removeFile(link)
    const after = statSync(join(root, "outside/secret.txt"))
    expect([after.mode, after.mtimeMs]).toEqual([before.mode, before.mtimeMs])
  })

  it("names the path that it was given", async () => {
    // Given paths and disk paths differ here, so a message that showed the temporary root would
    // not match.
    const disk = createSafeDisk({ entrance, toDisk: (path) => join(root, path) })
    await expect(disk.createFolder("/shared/notes/a.txt", 0o700)).rejects.toThrow(
      "EEXIST: file already exists, mkdir '/shared/notes/a.txt'"
    )
    // The missing folder is on the side of the new name, so that path has to be the one named.
    await expect(disk.rename("/shared/notes/a.txt", "/nowhere/b.txt")).rejects.toThrow(
      /^ENOENT: .*'\/nowhere\/b\.txt'$/
    )
  })

  it("replaces nothing that stands at a new name", async () => {
    const disk = createSafeDisk({ entrance })
    const [mine, theirs] = [join(root, "shared/notes/a.txt"), join(root, "shared/notes/b.txt")]
    await writeFile(theirs, "theirs")
    await expect(disk.moveToFree(mine, theirs)).rejects.toMatchObject({ code: "EEXIST" })
    expect(await readFile(theirs, "utf8")).toBe("theirs")
    // Once the name is free the same move works, which shows that the taken name was the reason
    // for the refusal.
    await disk.removeFile(theirs)
    await disk.moveToFree(mine, theirs)
    expect(await readdir(join(root, "shared/notes"))).toEqual(["b.txt"])
  })

  it("gives back what another program has saved", async () => {
    const disk = createSafeDisk({ entrance })
    const path = join(root, "shared/notes/a.txt")
    const aside = join(root, "shared/notes/aside")
    const stat = await disk.lstat(path)
    const seen = toSeenEntry(stat ?? expect.fail("a.txt is missing"))
    // A new file renamed over the old one has another identity, though the path is the same. What
    // was seen before no longer describes it.
    await writeFile(`${path}.new`, "saved since")
    renameSync(`${path}.new`, path)
    // False says that the entry was not the one seen. It has to be back under its own name, with
    // nothing left at aside.
    expect(await disk.takeAside({ path, aside, seen })).toBe(false)
    expect(await readFile(path, "utf8")).toBe("saved since")
    expect(await readdir(join(root, "shared/notes"))).toEqual(["a.txt"])
  })
})

it.runIf(process.platform === "linux")(
  "lands where the folder went that another program swaps for a link",
  async () => {
    const notes = join(root, "shared/notes")
    const swap = () => {
      renameSync(notes, join(root, "shared/old"))
      renameSync(join(root, "shared/way-out"), notes)
    }
    let isSwapped = false
    // Swaps just once: shared/old is taken after the first time, and a second swap would throw.
    const entrance = watched(createEntrance(), () => {
      if (!isSwapped) swap()
      isSwapped = true
    })
    const disk = createSafeDisk({ entrance })
    // The swap happens after notes was entered, so the file is made in the folder that was held,
    // now called old, and not behind the link that took its name.
    const handle = await disk.createFile(join(notes, "new.txt"), 0o600)
    await handle.close()
    expect(await readdir(join(root, "shared/old"))).toEqual(["a.txt", "new.txt"])
    // The folder was held a moment ago, and is another by now.
    await expect(disk.createFile(join(notes, "next.txt"), 0o600)).rejects.toThrow("ELOOP")
    expect(await readdir(join(root, "outside"))).toEqual(["secret.txt"])
  }
)

it("tells of a swap where folders can't be held", async () => {
  const notes = join(root, "shared/notes")
  // A real folder takes the place here, not a link, so there is no ELOOP to rely on. It holds a
  // secret.txt as well, so the removal would find a file of that name.
  const entrance = watched(pathEntrance, () => {
    renameSync(notes, join(root, "shared/old"))
    renameSync(join(root, "outside"), notes)
  })
  // Without a held folder the change can't land in the old place, so the operation is expected to
  // fail.
  const disk = createSafeDisk({ entrance })
  await expect(disk.removeFile(join(notes, "secret.txt"))).rejects.toMatchObject({
    code: "EACCES"
  })
})

it("keeps both names of a file while it copies it", async () => {
  const disk = createSafeDisk()
  const path = join(root, "shared/notes/a.txt")
  // A hard link is a second name for the same file, not a link to follow, so copying has to work
  // as usual.
  linkSync(path, join(root, "outside/other-name"))
  expect((await disk.lstat(path))?.linkCount).toBe(2)
  await disk.copyFile(path, join(root, "shared/copy"))
  expect(readFileSync(join(root, "shared/copy"), "utf8")).toBe("mine")
})
