/*
 * Applies change sets to real folders in the temporary directory and reads the disk afterwards.
 * Most tests then roll the apply back from its records and compare the tree again, so apply and
 * undo are checked as a pair. A second group lets somebody else save a file after the change set
 * was planned, and expects that file to survive both the failed apply and the undo. Others cover
 * links, a second volume, folders that already stand, and removals that have to be refused.
 */
import {
  appendFileSync,
  chmodSync,
  existsSync,
  linkSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { describe, expect, it, onTestFinished } from "vitest"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { openDiskFolder } from "../../disk-access/index.ts"
import { rollBackApply } from "../../folder-undo/index.ts"
import { aFolder } from "./fixtures/aFolder.ts"
import {
  changed,
  copied,
  created,
  deleted,
  made,
  modified,
  moved,
  removed
} from "./fixtures/entries.ts"
import { readTree, readTreeWithTimes, type SharedFolder } from "./fixtures/SharedFolder.ts"
import { modifyFile } from "./modifyFile.ts"
import { moveOnDisk } from "./moveOnDisk.ts"

const folder = { kind: "folder" } as const

async function rollBack({ root, recordsFolder }: SharedFolder) {
  return rollBackApply({
    recordsFolder: recordsFolder(),
    mountedRoot: root,
    cutAt: Date.now()
  })
}

/**
 * The file keeps its identity and only its contents and times change. Where no such file stands,
 * this creates one.
 */
function saveInPlace({ at }: SharedFolder) {
  writeFileSync(at("theirs"), "saved")
}

/**
 * Another file takes over the name, as with editors that write a new file and rename it. The name
 * is the same afterwards, the identity is not.
 */
function saveByRename({ at }: SharedFolder) {
  writeFileSync(at("unsaved"), "saved")
  renameSync(at("unsaved"), at("theirs"))
}

describe("applyChangeSet", () => {
  // Several cases reuse a name within one apply. When a, b and c swap in a ring, no move can go
  // first without covering a file that is still needed. In the case of the copies, d is a folder
  // before and a file after, and that file is made from d/x, which is itself deleted. With
  // appendedBytes the text is only what is added: "b" and " on" give "b on".
  it.each([
    {
      what: "new files in new folders",
      before: { "a.txt": "a" },
      entries: [made("new", 0o750), created("new/b.txt", 0o600)],
      texts: { "new/b.txt": "b" },
      after: ['a.txt 644 "a"', "new/ 750", 'new/b.txt 600 "b"']
    },
    {
      what: "a new text, a longer one and a shorter one",
      before: { "a.txt": "a", "b.txt": "b", "c.txt": "a long text" },
      entries: [modified("a.txt"), modified("b.txt", { appendedBytes: 3 }), modified("c.txt")],
      texts: { "a.txt": "new", "b.txt": " on", "c.txt": "" },
      after: ['a.txt 644 "new"', 'b.txt 644 "b on"', 'c.txt 644 ""']
    },
    {
      what: "files that swap names",
      before: { a: "a", b: "b", c: "c" },
      entries: [moved("c", "a"), moved("a", "b"), moved("b", "c")],
      after: ['a 644 "c"', 'b 644 "a"', 'c 644 "b"']
    },
    {
      what: "folders that move into each other",
      before: { "a/b/x": "x", "a/y": "y" },
      entries: [moved("a/b", "a", folder), moved("a", "a/c", folder)],
      after: ["a/ 755", "a/c/ 755", 'a/c/y 644 "y"', 'a/x 644 "x"']
    },
    {
      what: "copies of what is deleted",
      before: { "d/x": "x", "d/y": "y" },
      entries: [
        copied("d", "copy", { ...folder, mode: 0o700 }),
        deleted("d/x"),
        deleted("d/y"),
        removed("d"),
        copied("d/x", "d", { appendedBytes: 1, mode: 0o400 })
      ],
      texts: { d: "!" },
      after: ["copy/ 700", 'copy/x 644 "x"', 'copy/y 644 "y"', 'd 400 "x!"']
    },
    {
      what: "a file over another, and changes in the folder that moves",
      before: { "a/x": "x", "a/y": "y", b: "b" },
      entries: [moved("a", "c", folder), moved("b", "c/x", { replaces: true }), deleted("c/y")],
      after: ["c/ 755", 'c/x 644 "b"']
    },
    {
      what: "rights, also those of a folder that is filled",
      before: { "a/x": "x", b: "b" },
      entries: [
        changed("a", { ...folder, mode: 0o500 }),
        created("a/y"),
        changed("b", { mode: 0o600, times: { atimeMs: 1000, mtimeMs: 2000 } })
      ],
      after: ["a/ 500", 'a/x 644 "x"', 'a/y 644 ""', 'b 600 "b"']
    }
  ])("lands $what, and takes it back", async ({ before, entries, texts, after }) => {
    const shared = aFolder(before)
    // Taken with times, so the undo has to bring back more than names, texts and rights.
    const untouched = readTreeWithTimes(shared.root)
    expect(await shared.apply(entries, texts)).toEqual({ type: "applied", unsyncedVersions: 0 })
    expect(readTree(shared.root)).toEqual(after)
    // Nobody else has touched the files here, so the undo may leave nothing as it found it.
    expect(await rollBack(shared)).toMatchObject({ kept: 0, failed: 0 })
    expect(readTreeWithTimes(shared.root)).toEqual(untouched)
  })

  const replaced = "it was replaced while these changes were applied"
  it.each<{
    what: string
    before: Readonly<Record<string, string>>
    entries: (shared: SharedFolder) => readonly ChangeSetEntry[]
    save: (shared: SharedFolder) => void
    message: string
  }>([
    {
      what: "changes",
      before: { theirs: "old!!" },
      // The old text has five characters, just as "saved" has, and the save keeps the file's
      // identity. Neither size nor identity can give the change away.
      entries: ({ seen }) => [modified("theirs", { was: seen("theirs") })],
      save: saveInPlace,
      message: replaced
    },
    {
      what: "deletes",
      before: { theirs: "old" },
      entries: ({ seen }) => [deleted("theirs", seen("theirs"))],
      save: saveByRename,
      message: replaced
    },
    {
      what: "replaces",
      before: { theirs: "old", a: "a" },
      // The file in danger is the one that gets covered, so it is the target whose earlier state
      // is handed over, not the source.
      entries: ({ seen }) => [moved("a", "theirs", { replaces: true, replaced: seen("theirs") })],
      save: saveByRename,
      message: replaced
    },
    {
      what: "copies over",
      before: { theirs: "old", a: "a" },
      entries: ({ seen }) => [copied("a", "theirs", { replaces: true, replaced: seen("theirs") })],
      save: saveByRename,
      message: replaced
    },
    {
      what: "moves to a name that was free",
      before: { a: "a" },
      // Nothing was seen at the target, so the move itself has to refuse a name that is taken by
      // now.
      entries: () => [moved("a", "theirs")],
      save: saveInPlace,
      message: "it was created while these changes were applied"
    },
    {
      what: "creates a file at a name that was free",
      before: {},
      // The refusal comes from opening the file, which fails if the name exists, so the message is
      // the system's own.
      entries: () => [created("theirs")],
      save: saveInPlace,
      message: "EEXIST: file already exists, open '/theirs'"
    }
  ])(
    "keeps what somebody saves before the call $what",
    async ({ before, entries, save, message }) => {
      const shared = aFolder({ ...before, "first.txt": "old" })
      // The entries have to be built before the save, because they note the state of the file at
      // that moment. The deletion of first.txt gives the undo something to bring back beside the
      // file that it must leave alone.
      const planned = [deleted("first.txt"), ...entries(shared)]
      save(shared)
      const outcome = await shared.apply(planned)
      expect(outcome).toMatchObject({ type: "failed", path: "/local-mount/theirs" })
      expect(outcome).toHaveProperty("error.message", message)
      await rollBack(shared)
      // The expected tree is built in a fresh folder. The saved text comes last in the object and
      // so wins over the old one from before.
      expect(readTree(shared.root)).toEqual(
        readTree(aFolder({ ...before, "first.txt": "old", theirs: "saved" }).root)
      )
    }
  )

  it("keeps what somebody saves between two steps of a file", async () => {
    // Too many to be changed at once.
    const names = Array.from({ length: 65 }, (_, index) => `${index}`)
    const shared = aFolder(Object.fromEntries(names.map((name) => [name, "old"])))
    // File 0 has two entries, one for its bytes and a later one for its rights.
    const entries = [...names.map((name) => modified(name)), changed("0", { mode: 0o755 })]
    const outcome = await shared.apply(entries, ({ path }) => {
      // The bytes of the last file are asked for when file 0 has already been written, so this
      // save falls between the two steps of file 0.
      if (path === "/local-mount/64") writeFileSync(shared.at("0"), "saved")
      return Buffer.from("new")
    })
    expect(outcome).toMatchObject({ type: "failed", path: "/local-mount/0" })
    // Together these make 66, one for each entry. The one that is kept stands for the file with
    // the foreign save.
    expect(await rollBack(shared)).toEqual({ rolledBack: 65, kept: 1, failed: 0 })
    expect(readTree(shared.root).slice(0, 2)).toEqual(['0 644 "saved"', '1 644 "old"'])
  })

  it("doesn't take for its own what a program adds to a file at once", async () => {
    const { folder, at } = aFolder({ a: "old" })
    const left = await modifyFile({
      folder: {
        ...folder,
        // Plays a program that writes right after the new bytes have landed, just before they are
        // looked at. The text is no longer "new" after that, so it adds its part only once.
        async lstat(path) {
          if (readFileSync(at("a"), "utf8") === "new") appendFileSync(at("a"), ", theirs")
          return folder.lstat(path)
        }
      },
      entry: { type: "file_modified", path: "/local-mount/a", size: 3 },
      bytes: Buffer.from("new")
    })
    // The file is 11 bytes long by now, but the result has to describe the 3 that were written
    // here. Otherwise a later step would compare against the foreign text and find nothing
    // changed.
    expect([left?.size, readFileSync(at("a"), "utf8")]).toEqual([3, "new, theirs"])
  })

  it("gives a file with other names one of its own", async () => {
    const shared = aFolder({ a: "a", b: "b" })
    // A hard link is a second name for the same file, so bytes or rights changed in place would
    // show here too. These names lie beside the shared folder, and its tree doesn't list them.
    linkSync(shared.at("a"), `${shared.root}.outside-a`)
    linkSync(shared.at("b"), `${shared.root}.outside-b`)
    await shared.apply([modified("a"), changed("b", { mode: 0o600 })], { a: "new" })
    expect(readTree(shared.root)).toEqual(['a 644 "new"', 'b 600 "b"'])
    expect(readFileSync(`${shared.root}.outside-a`, "utf8")).toBe("a")
    // Rights belong to the file and not to the name. The old ones are still here only because b
    // became a file of its own.
    expect(statSync(`${shared.root}.outside-b`).mode & 0o777).toBe(0o644)
  })

  it("removes what is gone already, and a link instead of what it leads to", async () => {
    const shared = aFolder({ a: "a" })
    symlinkSync("a", shared.at("link"))
    const link: ChangeSetEntry = {
      type: "entry_removed",
      kind: "symlink",
      path: "/local-mount/link"
    }
    // The file "gone" never existed. Its deletion counts as done and doesn't fail the apply.
    expect(await shared.apply([deleted("gone"), link])).toMatchObject({ type: "applied" })
    expect(readTree(shared.root)).toEqual(['a 644 "a"'])
    await rollBack(shared)
    expect(readTree(shared.root)).toEqual(['a 644 "a"', "link -> a"])
  })

  const otherVolume = "/dev/shm"
  // Two paths are on different volumes if their device numbers differ. Where the folder is missing
  // or on the same volume, the test is skipped.
  const hasOtherVolume =
    existsSync(otherVolume) && statSync(otherVolume).dev !== statSync(tmpdir()).dev
  it.runIf(hasOtherVolume)("moves a file to another volume, and no folder", async () => {
    const { at } = aFolder({ a: "a", "b/x": "x" })
    const away = mkdtempSync(join(otherVolume, "oska-apply-"))
    onTestFinished(() => rmSync(away, { recursive: true }))
    // Opened at the root of the disk, so that one folder reaches both volumes. A mount path is
    // then the prefix followed by the full path on disk.
    const machine = openDiskFolder("/")
    const move = (name: string, kind: "file" | "folder") =>
      moveOnDisk({
        folder: machine,
        from: `/local-mount${at(name)}`,
        to: `/local-mount${away}/${name}`,
        kind,
        replaces: false
      })
    // Read before the move, since the file is gone from here afterwards.
    const { mtimeMs } = statSync(at("a"))
    await move("a", "file")
    expect([existsSync(at("a")), readTree(away)]).toEqual([false, ['a 644 "a"']])
    // Two digits allow a difference of less than 0.005 ms, which leaves room for rounding when the
    // time is set on the new file.
    expect(statSync(join(away, "a")).mtimeMs).toBeCloseTo(mtimeMs, 2)
    // No rename works across volumes. A file can be copied and then removed, but a folder is
    // refused and the system's error is passed on.
    await expect(move("b", "folder")).rejects.toThrow(
      `EXDEV: cross-device link not permitted, mv '/local-mount${at("b")}' -> '/local-mount${away}/b'`
    )
  })

  it("uses a folder that stands there, and leaves its rights alone", async () => {
    const shared = aFolder({ "a/x": "x" })
    // Its group is handed on to all that is made in it.
    chmodSync(shared.at("a"), 0o2711)
    // The first entry asks for a folder that is there already, with other rights than it has.
    const entries = [made("a", 0o755), created("a/y"), made("a/z", 0o755)]
    expect(await shared.apply(entries)).toMatchObject({ type: "applied" })
    // The new folder a/z shows 2755: its own 755, and the 2000 that it inherits from a.
    expect(readTree(shared.root)).toEqual(["a/ 2711", 'a/x 644 "x"', 'a/y 644 ""', "a/z/ 2755"])
    await rollBack(shared)
    // What the apply has made is gone again, while the folder that it only found stays.
    expect(readTree(shared.root)).toEqual(["a/ 2711", 'a/x 644 "x"'])
  })

  it("never removes the mount, nor a folder that somebody has put a file into", async () => {
    const shared = aFolder({ "a/theirs": "saved" })
    // The change set says nothing of the file inside, so the folder isn't empty when its turn
    // comes.
    expect(await shared.apply([removed("a")])).toHaveProperty(
      "error.message",
      "ENOTEMPTY: rmdir '/local-mount/a'"
    )
    // Leaves the mount empty, so that the next refusal can't come from something inside it.
    rmSync(shared.at("a"), { recursive: true })
    // The empty name stands for the mount itself.
    expect(await shared.apply([removed("")])).toHaveProperty(
      "error.message",
      "EBUSY: mount point, cannot remove '/local-mount'"
    )
  })
})
