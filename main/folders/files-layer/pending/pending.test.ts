/*
 * Checks the layer from outside: operations run on a small folder, and the tests look at the
 * change set, the bytes, the paths or the refusal that comes of them. The first table compares
 * whole lists of changes, so a superfluous entry fails a case just as a missing one does. The
 * second expects a rejection with a given text. The tests after them cover links, spelling, depth,
 * moved paths and permissions. Each test makes a layer of its own, so no change carries over from
 * one to the next.
 */
import { execFileSync } from "node:child_process"
import { chmodSync, symlinkSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { describe, expect, it } from "vitest"
import type { LayerFileSystem } from "./createCopyOnWriteLayer.ts"
import { aLayer } from "./fixtures/aLayer.ts"
import { TRASH_MESSAGES } from "./layerErrors.ts"
import { readChangeSet } from "./readChangeSet.ts"
import { runAsTrashMove } from "./runAsTrashMove.ts"

/**
 * The expected numbers rest on these contents: both old texts have 5 bytes, x.md has 1 and y.md
 * has 2, so docs holds 3 bytes in 2 files. The name docs-old is there for the sort order beside
 * docs.
 */
const FILES = {
  "a.txt": "old a",
  "b.txt": "old b",
  "docs/x.md": "x",
  "docs/y.md": "yy",
  "docs-old/z.md": "z"
}
const mount = (path: string) => `/local-mount/${path}`

/** Shorter than the file system's own names, and by paths below the mount. */
function by(files: LayerFileSystem) {
  return {
    write: (path: string, text: string) => files.writeFile(mount(path), text),
    append: (path: string, text: string) => files.appendFile(mount(path), text),
    rm: (path: string) => files.rm(mount(path), { recursive: true }),
    mkdir: (path: string) => files.mkdir(mount(path)),
    mv: (from: string, to: string) => files.mv(mount(from), mount(to)),
    cp: (from: string, to: string) => files.cp(mount(from), mount(to), { recursive: true }),
    chmod: (path: string, mode: number) => files.chmod(mount(path), mode),
    // Passes no recursive flag, and a folder still goes as a whole: the case about the Trash moves
    // docs with both its files.
    trash: (path: string) => runAsTrashMove(() => files.rm(mount(path)))
  }
}
type Call = ReturnType<typeof by>

const folder = "folder"
const file = "file"
/**
 * The fields in more are laid over the defaults, so a case names only what differs from a plain
 * copy of a file.
 */
const copied = (from: string, path: string, size: number, more = {}) =>
  Object.assign({ type: "copied", kind: file, from, path, replaces: false, size }, more)

describe("the change set of a call", () => {
  it.each<{ what: string; run: (call: Call) => Promise<void>; changes: readonly object[] }>([
    {
      what: "names a file that is removed and written again as changed",
      // The new file lands on the removed one and takes over its disk entry in placeOver. That
      // makes it one modification of 3 bytes instead of a deletion and a creation.
      async run({ rm, write }) {
        await rm("a.txt")
        await write("a.txt", "new")
      },
      changes: [{ type: "file_modified", path: "a.txt", size: 3 }]
    },
    {
      what: "keeps a folder that is removed and made again, and what was not in it again is gone",
      // The new docs stands for the folder on disk again, so neither a removal nor a creation is
      // listed. The mode is told because 0o700 differs from the one on disk. Of the old files only
      // x.md is written again, so y.md stays deleted.
      async run({ rm, mkdir, write, chmod }) {
        await rm("docs")
        await mkdir("docs")
        await chmod("docs", 0o700)
        await write("docs/x.md", "new")
      },
      changes: [
        { type: "metadata_changed", path: "docs", kind: folder, mode: 0o700 },
        { type: "file_modified", path: "docs/x.md", size: 3 },
        { type: "file_deleted", path: "docs/y.md", size: 2 }
      ]
    },
    {
      what: "lists what lies in a removed folder before the folder",
      run: ({ rm }) => rm("docs"),
      changes: [
        { type: "file_deleted", path: "docs/x.md", size: 1 },
        { type: "file_deleted", path: "docs/y.md", size: 2 },
        { type: "folder_removed", path: "docs" }
      ]
    },
    {
      what: "keeps a copy a copy when something is appended, and not when it is written anew",
      // A copy keeps the size of its source and counts the rest apart: c.txt has 8 bytes, told as
      // size 5 and appendedBytes 3. Writing d.txt anew cuts its tie to b.txt, so it has no source
      // any more.
      async run({ cp, append, write }) {
        await cp("a.txt", "c.txt")
        await append("c.txt", "+++")
        await cp("b.txt", "d.txt")
        await write("d.txt", "new")
      },
      changes: [
        copied("a.txt", "c.txt", 5, { appendedBytes: 3 }),
        { type: "file_created", path: "d.txt", size: 3, mode: 0o644 }
      ]
    },
    {
      what: "copies a folder as one until something in the copy changes",
      // The untouched copy is one entry with the 1 + 2 bytes of all its files. The append to
      // two/x.md splits the other copy into a created folder and one copy for each file, including
      // y.md, which did not change.
      async run({ cp, append }) {
        await cp("docs", "one")
        await cp("docs", "two")
        await append("two/x.md", "!")
      },
      changes: [
        { type: "copied", kind: folder, from: "docs", path: "one", replaces: false, size: 3 },
        { type: "folder_created", path: "two", mode: 0o755 },
        copied("docs/x.md", "two/x.md", 1, { appendedBytes: 1 }),
        copied("docs/y.md", "two/y.md", 2)
      ]
    },
    {
      what: "copies a folder into a copy, file by file",
      // The second copy goes into the folder that is already there and merges with it, so the
      // result is new/x.md and not new/docs/x.md.
      async run({ cp }) {
        await cp("docs-old", "new")
        await cp("docs", "new")
      },
      changes: [
        { type: "folder_created", path: "new", mode: 0o755 },
        copied("docs/x.md", "new/x.md", 1),
        copied("docs/y.md", "new/y.md", 2),
        copied("docs-old/z.md", "new/z.md", 1)
      ]
    },
    {
      what: "says nothing of what comes back to its place",
      // The first four moves undo one another, although a.txt travels inside docs for a while. The
      // last three steps put a copy where its removed source was. In restoreCopy a copied file
      // with the same disk path and identity becomes the file on disk again, so no change is left.
      async run({ mv, cp, rm }) {
        await mv("a.txt", "docs/a.txt")
        await mv("docs", "moved")
        await mv("moved/a.txt", "a.txt")
        await mv("moved", "docs")
        await cp("docs", "backup")
        await rm("docs")
        await mv("backup", "docs")
      },
      changes: []
    },
    {
      what: "removes a file that was moved first at the place that it came from",
      // The disk knows the file only as a.txt, so the deletion is told there, and docs/a.txt is
      // not mentioned.
      async run({ mv, rm }) {
        await mv("a.txt", "docs/a.txt")
        await rm("docs/a.txt")
      },
      changes: [{ type: "file_deleted", path: "a.txt", size: 5 }]
    },
    {
      what: "replaces a file by a move over it",
      // The old b.txt gets no file_deleted of its own: for a file over a file, replaces says it.
      run: ({ mv }) => mv("a.txt", "b.txt"),
      changes: [{ type: "moved", kind: file, from: "a.txt", path: "b.txt", replaces: true }]
    },
    {
      what: "is in the order of code units",
      // The character "-" (0x2D) comes before "/" (0x2F), so docs-old/z.md precedes docs/x.md. The
      // order of the two appends plays no part.
      async run({ append }) {
        await append("docs/x.md", "!")
        await append("docs-old/z.md", "!")
      },
      changes: [
        { type: "file_modified", path: "docs-old/z.md", size: 2, appendedBytes: 1 },
        { type: "file_modified", path: "docs/x.md", size: 2, appendedBytes: 1 }
      ]
    },
    {
      what: "tells how much goes to the Trash",
      // A trashed folder is a single entry that counts its 2 files instead of listing them.
      // Sorting puts a.txt first, although docs went first.
      async run({ trash }) {
        await trash("docs")
        await trash("a.txt")
      },
      changes: [
        { type: "trashed", path: "a.txt", kind: file, innerFileCount: 0 },
        { type: "trashed", path: "docs", kind: folder, innerFileCount: 2 }
      ]
    }
  ])("$what", async ({ run, changes }) => {
    const layer = aLayer(FILES)
    await run(by(layer.files))
    expect(layer.changes()).toEqual(changes)
  })

  it("has a file as it was when the call read it, so that nobody's later save is lost", async () => {
    const { files, pending, root } = aLayer(FILES)
    const { size } = await files.stat(mount("a.txt"))
    await files.readFile(mount("a.txt"))
    // This save comes after the call has looked at the file. The change must still tell the 5
    // bytes seen then, not the 22 now on disk, so that the difference can be noticed.
    writeFileSync(join(root, "a.txt"), "saved by somebody else")
    await files.writeFile(mount("a.txt"), "new")
    expect(readChangeSet(pending).changeSet.entries).toMatchObject([{ was: { size } }])
  })

  it("gives the new bytes of files, and none for what has none", async () => {
    const { files, pending } = aLayer(FILES)
    await files.writeFile(mount("a.txt"), "new")
    await files.appendFile(mount("a.txt"), " text")
    // Nothing rewrites b.txt, so its pending bytes are the appended "+" alone, without the old
    // text. For a.txt the written text and the appended text are joined.
    await files.appendFile(mount("b.txt"), "+")
    await files.rm(mount("docs/x.md"))
    const { changeSet, readPendingBytes } = readChangeSet(pending)
    // Taking the entries by position relies on the sorted change set: a.txt, b.txt, docs/x.md.
    const [a, b, x] = changeSet.entries
    expect(String(Buffer.from(readPendingBytes(a!)))).toBe("new text")
    expect(String(Buffer.from(readPendingBytes(b!)))).toBe("+")
    expect(() => readPendingBytes(x!)).toThrow("No pending bytes for /local-mount/docs/x.md.")
  })
})

describe("a call is refused", () => {
  it.each<{ what: string; run: (call: Call) => Promise<void>; error: string }>([
    {
      what: "a file in a folder that it removed",
      // The message names the missing folder and not the file that was to be written into it.
      async run({ rm, write }) {
        await rm("docs")
        await write("docs/new.md", "new")
      },
      error: "ENOENT: no such file or directory, write '/local-mount/docs'"
    },
    {
      what: "a way through a file",
      run: ({ write }) => write("a.txt/b", "new"),
      error: "ENOTDIR: not a directory, write '/local-mount/a.txt/b'"
    },
    {
      what: "a copy over a folder",
      // The path in the message is the source, although the folder at the target is the reason.
      run: ({ cp }) => cp("a.txt", "docs"),
      error: "EISDIR: is a directory, cp '/local-mount/a.txt'"
    },
    {
      what: "a move over a folder",
      run: ({ mv }) => mv("a.txt", "docs"),
      error: "EISDIR: mv '/local-mount/a.txt'"
    },
    {
      what: "a folder in itself",
      run: ({ mv }) => mv("docs", "docs/inner"),
      error: "EINVAL: a folder can't go into itself, mv '/local-mount/docs'"
    },
    {
      what: "the removal of all that is shared",
      // An empty path gives the mount itself, which must not be removed even with the recursive
      // flag.
      run: ({ rm }) => rm(""),
      error: "EBUSY: mount point, cannot remove '/local-mount'"
    },
    {
      what: "the Trash after another change",
      // Moves to the Trash and other changes exclude each other in both orders; this case and the
      // next take one order each.
      async run({ write, trash }) {
        await write("new.txt", "new")
        await trash("a.txt")
      },
      error: TRASH_MESSAGES.sealed
    },
    {
      what: "another change after the Trash",
      async run({ trash, rm }) {
        await trash("a.txt")
        await rm("b.txt")
      },
      error: TRASH_MESSAGES.sealed
    }
  ])("$what", async ({ run, error }) => {
    const { files } = aLayer(FILES)
    // A text given to toThrow has to be only a part of the message, so the cases may leave out how
    // it goes on.
    await expect(run(by(files))).rejects.toThrow(error)
  })

  it("the removal of more than it can hold, before all of it is collected", async () => {
    // The folder docs and its two files make 3 entries, which is over the limit of 1.
    const limits = { maxPendingBytes: 10, maxPendingEntries: 1 }
    const { files } = aLayer(FILES, { limits })
    await expect(files.rm(mount("docs"), { recursive: true })).rejects.toThrow(
      "This call changed more than 1 files and folders"
    )
  })

  it("more than it can hold, and then changes nothing", async () => {
    const limits = { maxPendingBytes: 10, maxPendingEntries: 1500 }
    const { files, pending } = aLayer(FILES, { limits })
    // These 8 bytes fit within the limit of 10. The next 3 would make 11, so that write is refused
    // and not counted.
    await files.writeFile(mount("a.txt"), "12345678")
    const refusal =
      "This call wrote more than 10 bytes, more than one call can hold, so nothing changed on the user's computer."
    await expect(files.writeFile(mount("b.txt"), "123")).rejects.toThrow(refusal)
    // The shell goes on after a command that fails.
    expect(() => readChangeSet(pending)).toThrow(refusal)
  })

  it("copies of folders with links or pipes in them", async () => {
    const { files, root } = aLayer(FILES)
    execFileSync("mkfifo", [join(root, "docs/pipe")])
    const copy = () => files.cp(mount("docs"), mount("copy"), { recursive: true })
    await expect(copy()).rejects.toThrow(
      "EINVAL: unsupported file type, cp '/local-mount/docs/pipe'"
    )
    // The pipe is still there at the second copy, and yet the error now names the link.
    symlinkSync("x.md", join(root, "docs/link"))
    await expect(copy()).rejects.toThrow(
      "EACCES: permission denied, cp '/local-mount/docs/link' contains a symlink"
    )
  })
})

it("follows links that stay in the mount, with the call's own changes behind them", async () => {
  const { files, root } = aLayer(FILES)
  // The links are made on disk, past the layer. The first stays within the mount; the absolute one
  // and the one that climbs three folders up lead out of it, and so does a path through the
  // latter.
  symlinkSync("docs", join(root, "link"))
  symlinkSync("/etc/passwd", join(root, "outside"))
  symlinkSync("../../../work", join(root, "docs/up"))
  await files.writeFile(mount("link/new.md"), "new")
  expect(await files.readFile(mount("docs/new.md"))).toBe("new")
  expect(await files.readdir(mount("link"))).toEqual(await files.readdir(mount("docs")))
  for (const path of ["outside", "docs/up", "docs/up/etc"]) {
    await expect(files.stat(mount(path)), path).rejects.toThrow("EACCES")
  }
  // The link goes, and not what it leads to.
  await files.rm(mount("link"), { recursive: true })
  expect(await files.exists(mount("docs/x.md"))).toBe(true)
})

it("takes other spellings for the same name where the disk does", async () => {
  const { files, changes } = aLayer({ "Docs/Readme.md": "old" }, {}, { isCaseFolded: true })
  await files.appendFile(mount("docs/README.md"), "!")
  expect(changes()).toMatchObject([{ type: "file_modified", path: "Docs/Readme.md" }])
  // Source and target are the same file here, so the move changes nothing but the spelling that
  // readdir shows.
  await files.mv(mount("docs/readme.md"), mount("docs/README.md"))
  expect(await files.readdir(mount("DOCS"))).toEqual(["README.md"])
  await files.rm(mount("docs/readme.md"))
  expect(await files.exists(mount("Docs/Readme.md"))).toBe(false)
  // The deletion carries the name on disk, not the spelling that the move gave or the one passed
  // to rm.
  expect(changes()).toMatchObject([{ type: "file_deleted", path: "Docs/Readme.md" }])
})

it("goes down a thousand folders without walking from the top for each", async () => {
  const { files } = aLayer({})
  // With 1000 folders, a walk from the top for each would take 1 + 2 + … + 1000 = 500,500 steps.
  const deepest = `/local-mount${"/a".repeat(1000)}`
  await files.mkdir(deepest, { recursive: true })
  await files.writeFile(`${deepest}/b`, "text")
  expect(await files.readFile(`${deepest}/b`)).toBe("text")
})

it("knows both ways between the disk and a folder that has moved", async () => {
  const { files, pending } = aLayer(FILES)
  // Two moves in a row must still lead to the first place on disk, not to the stop between them.
  // What has not moved keeps the same path both ways.
  await files.mv(mount("docs"), mount("moved"))
  await files.mv(mount("moved"), mount("docs-old/inner"))
  expect(pending.diskPathOf("/docs-old/inner/x.md")).toBe("/docs/x.md")
  expect(pending.viewPathOf("/docs/x.md")).toBe("/docs-old/inner/x.md")
  expect(pending.viewPathOf("/docs-old/z.md")).toBe("/docs-old/z.md")
})

it("keeps the permissions of a file that is replaced by a new one", async () => {
  const { files, root } = aLayer({ "run.sh": "old" })
  chmodSync(join(root, "run.sh"), 0o755)
  await files.writeFile(mount("new"), "new")
  await files.mv(mount("new"), mount("run.sh"))
  // The new file was given no mode of its own, so the 0o755 of the replaced file holds. The mask
  // cuts off the bits for the file type.
  expect((await files.stat(mount("run.sh"))).mode & 0o777).toBe(0o755)
})
