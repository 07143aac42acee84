/*
 * Runs undo, roll back and recovery on real temporary folders, and compares listings of the folder
 * from before and after. A test lets `change` apply entries and write the records, then meddles
 * with the folder or with the records, and at last calls the function under test. The records
 * folder is what all of them share: by rewriting its change set, journal and notes, a test stands
 * in for an apply or undo that was stopped, damaged or long ago. A listing has to be taken before
 * the step it is compared across, because everything works on the same disk.
 */
import {
  appendFileSync,
  chmodSync,
  chownSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  realpathSync,
  renameSync,
  rmSync,
  statSync,
  symlinkSync,
  truncateSync,
  utimesSync,
  writeFileSync
} from "node:fs"
import { tmpdir } from "node:os"
import { dirname, join } from "node:path"
import { describe, expect, it, onTestFinished } from "vitest"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { fileChangeSet, readChangeSet, updateChangeSet } from "../apply-records/index.ts"
import { asRoot, isStartedByRoot } from "../disk-access/fixtures/plainUser.ts"
import { change, CALL, describeFolder, fillFolder } from "./fixtures/changedFolder.ts"
import { killWork } from "./fixtures/killWork.ts"
import { removeFolder } from "./fixtures/removeFolder.ts"
import { recoverCutApplies } from "./recoverCutApplies.ts"
import { rollBackApply } from "./rollBackApply.ts"
import { undoToolCall } from "./undoToolCall.ts"

const log = { debug() {}, info() {}, warn() {}, error() {} }

/**
 * Has to be called from within a running test, because `onTestFinished` belongs to that test. The
 * records lie beside `root` and not in it, so listings of `root` don't show them.
 */
function aFolder() {
  // The temporary folder may lie behind a link, as on macOS. Tests compare reported paths with
  // those of `at` letter by letter, so the link is resolved first.
  const home = realpathSync(mkdtempSync(join(tmpdir(), "undo-")))
  // Registered before anything is filled in, so the folder is removed even if the filling fails.
  onTestFinished(() => removeFolder(home))
  const root = join(home, "shared")
  const undoFolder = join(home, "undo")
  mkdirSync(root)
  fillFolder(root)
  return {
    root,
    undoFolder,
    at: (path: string) => join(root, path),
    undo: () => undoToolCall({ undoFolder, ...CALL, log }),
    // The cut is set at the moment of the call, so whatever a test has done to the folder before
    // it comes before the cut.
    rollBack: (recordsFolder: string) =>
      rollBackApply({ recordsFolder, mountedRoot: root, cutAt: Date.now() })
  }
}

/**
 * Ten changes that don't depend on each other: a test can spoil one of them and count what becomes
 * of the other nine.
 */
const tenNotes = Array.from({ length: 10 }, (_, index): ChangeSetEntry => ({
  type: "file_modified",
  path: `/local-mount/notes/${index}.txt`,
  size: 0
}))

describe("undoToolCall", () => {
  it("takes back one change of each kind, and leaves nothing behind", async () => {
    const { root, undoFolder, at, undo } = aFolder()
    const before = describeFolder(root)
    const recordsFolder = await change({ root, undoFolder })
    // Without this check, an apply that did nothing would pass the comparison below.
    expect(describeFolder(root)).not.toEqual(before)
    // Somebody has looked at the new folder.
    writeFileSync(at("made/copy/.DS_Store"), "")
    // The `.DS_Store` must not count as somebody's work: findStrangers leaves out names of the
    // file manager. Otherwise the outcome would be "changed".
    expect(await undo()).toEqual({ type: "undone", trashedCount: 0 })
    expect(describeFolder(root)).toEqual(before)
    // The change set has to outlive the other records, so that a second undo can answer that the
    // call is already undone.
    expect(readdirSync(recordsFolder)).toEqual(["change-set.json"])
    expect(await undo()).toEqual({ type: "not_undoable", status: { state: "undone" } })
  })

  // Each case touches a single path, and that is enough to hold back the whole undo. `appendTo`
  // creates a file where there is none, which serves the cases with a deleted file or a removed
  // folder.
  it.each([
    { since: "wrote into a changed file", path: "notes/3.txt", meddle: appendTo },
    { since: "saved a changed file anew", path: "notes/3.txt", meddle: saveAnew },
    { since: "wrote into a file of a moved folder", path: "crate/in.txt", meddle: appendTo },
    { since: "put a file into a new folder", path: "made/mine.txt", meddle: openAndAddTo },
    { since: "put a file into a copied folder", path: "made/copy/mine.txt", meddle: appendTo },
    { since: "has a new file where one was deleted", path: "gone.txt", meddle: appendTo },
    { since: "has a new file where a folder was removed", path: "old", meddle: appendTo }
  ])("moves nothing when somebody $since", async ({ path, meddle }) => {
    const { root, undoFolder, at, undo } = aFolder()
    await change({ root, undoFolder })
    meddle(at(path))
    const since = describeFolder(root)
    // All other entries could still go back. The listing below shows that the look at the disk
    // comes before the first move.
    expect(await undo()).toEqual({ type: "changed", paths: [at(path)], changedCount: 1 })
    expect(describeFolder(root)).toEqual(since)
  })

  it.runIf(isStartedByRoot)("brings back a file that only somebody else may read", async () => {
    const { root, undoFolder, at, undo } = aFolder()
    // The owner is put in front of the listing, so the comparison covers it for certain. Reading
    // needs root again, since the plain user can't open the file.
    const describeAll = () => asRoot(() => [statSync(at("gone.txt")).uid, ...describeFolder(root)])
    // Owner and mode have to be set before the listing is taken, or it would describe another file
    // than the one that is deleted.
    asRoot(() => {
      chownSync(at("gone.txt"), 0, 0)
      chmodSync(at("gone.txt"), 0o600)
    })
    const before = describeAll()
    // This runs without `asRoot`. Deleting takes rights to the folder, not to the file, so the
    // apply can remove what it can't read.
    await change({ root, undoFolder, entries: [{ ...deletedNote, path: "/local-mount/gone.txt" }] })
    expect(await undo()).toEqual({ type: "undone", trashedCount: 0 })
    expect(describeAll()).toEqual(before)
  })

  it("brings back all but what the disk refuses, and that later", async ({ skip }) => {
    // Root may write into a folder whatever its mode says, so the refusal that this test needs
    // would not come.
    skip(process.geteuid?.() === 0, "The disk refuses root nothing")
    const { root, undoFolder, at, undo } = aFolder()
    const before = describeFolder(root)
    const gone = { ...deletedNote, path: "/local-mount/gone.txt" }
    await change({ root, undoFolder, entries: [gone, deletedNote] })
    // Nothing can be created in `notes` now, so `notes/0.txt` can't come back, while `gone.txt` in
    // the folder above can.
    chmodSync(at("notes"), 0o555)
    expect(await undo()).toEqual({ type: "incomplete", paths: [at("notes/0.txt")], leftCount: 1 })
    expect(readFileSync(at("gone.txt"), "utf8")).toBe("Gone\n")
    // The second undo has only the refused file left to do. The mode also has to be back for the
    // comparison with the first listing.
    chmodSync(at("notes"), 0o755)
    expect((await undo()).type).toBe("undone")
    expect(describeFolder(root)).toEqual(before)
  })

  it("tells how far it is, from file to file", async () => {
    const { root, undoFolder } = aFolder()
    await change({ root, undoFolder, entries: tenNotes.slice(0, 4) })
    const shares: number[] = []
    const onProgress = (share: number) => shares.push(share)
    await undoToolCall({ undoFolder, ...CALL, log, onProgress })
    // Four entries make steps of a quarter, and the last report is a full 1.
    expect(shares).toEqual([0.25, 0.5, 0.75, 1])
  })

  it("writes nothing through a link that stands where a folder was", async () => {
    const { root, undoFolder, at, undo } = aFolder()
    await change({ root, undoFolder, entries: tenNotes })
    const elsewhere = join(undoFolder, "elsewhere")
    // The files themselves stay as the apply has left them. Only the way to them now leads through
    // a link, and that alone has to count as a change for all ten.
    renameSync(at("notes"), elsewhere)
    symlinkSync(elsewhere, at("notes"))
    const since = describeFolder(elsewhere)
    expect(await undo()).toMatchObject({ type: "changed", changedCount: 10 })
    // The files behind the link must not have been written, though their paths would have led
    // there.
    expect(describeFolder(elsewhere)).toEqual(since)
  })

  it("goes back call by call", async () => {
    const { root, undoFolder } = aFolder()
    const states: (readonly string[])[] = []
    for (const toolCallId of ["one", "two", "three"]) {
      states.push(describeFolder(root))
      // The first and third calls change the same nine files, so undoing "three" has to bring back
      // what "one" had written and not the first texts. `notes/0.txt` is left out because "two"
      // deletes it in between.
      const entries = toolCallId === "two" ? [deletedNote] : tenNotes.slice(1)
      const recordsFolder = await change({ root, undoFolder, entries })
      // `change` files its records under the ids of `CALL`. Without an id of its own for each, the
      // calls could not be undone one by one.
      await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, toolCallId }))
    }
    // Backwards, and `states.pop()` gives the listings in the same order: the one from before
    // "three" comes first.
    for (const toolCallId of ["three", "two", "one"]) {
      const outcome = await undoToolCall({ undoFolder, chatId: CALL.chatId, toolCallId, log })
      expect(outcome.type).toBe("undone")
      expect(describeFolder(root)).toEqual(states.pop())
    }
  })

  it("finishes a file that it was writing back when it was stopped", async () => {
    const { root, undoFolder, at, undo } = aFolder()
    const before = describeFolder(root)
    const text = readFileSync(at("long.txt"))
    const entries = [{ type: "file_modified", path: "/local-mount/long.txt", size: 0 } as const]
    const recordsFolder = await change({ root, undoFolder, entries })
    // From here the records are made to look like those of a stopped undo: the flag says that it
    // had begun, the empty progress file that no step was noted, and the file holds only its first
    // 100,000 bytes. Such a half-written text must not be taken for somebody's change.
    await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, undoing: true }))
    writeFileSync(join(recordsFolder, "undo-progress.jsonl"), "")
    writeFileSync(at("long.txt"), text.subarray(0, 100_000))
    expect((await undo()).type).toBe("undone")
    expect(describeFolder(root)).toEqual(before)
  })

  it.each([
    {
      what: "a previous version",
      // `rmSync` throws when there is nothing to remove, so this case also fails if the versions
      // are no longer named by number.
      spoil: (records: string) => rmSync(`${records}/previous-versions/4`)
    },
    { what: "the journal", spoil: (records: string) => rmSync(`${records}/journal.jsonl`) },
    {
      what: "a line of the journal",
      spoil: (records: string) => dropLine(`${records}/journal.jsonl`)
    },
    { what: "a note", spoil: (records: string) => dropLine(`${records}/landings.jsonl`) }
  ])("moves nothing when $what is gone", async ({ spoil }) => {
    // One lost record out of ten entries is enough to refuse the whole undo.
    const { root, undoFolder, undo } = aFolder()
    const recordsFolder = await change({ root, undoFolder, entries: tenNotes })
    const since = describeFolder(root)
    spoil(recordsFolder)
    const status = { state: "unavailable", reason: "recordsDamaged" }
    expect(await undo()).toEqual({ type: "not_undoable", status })
    expect(describeFolder(root)).toEqual(since)
  })
})

describe("rollBackApply", () => {
  it("keeps what somebody has changed since, and takes back the others", async () => {
    const { root, undoFolder, at, rollBack } = aFolder()
    const before = describeFolder(root)
    const recordsFolder = await change({ root, undoFolder, entries: tenNotes })
    appendTo(at("notes/3.txt"))
    const changed = describeFolder(root).find((line) => line.startsWith("notes/3.txt"))
    // Unlike an undo, a roll back is not held up by one changed file: nine go back and one is
    // kept, which makes the ten.
    expect(await rollBack(recordsFolder)).toEqual({ rolledBack: 9, kept: 1, failed: 0 })
    expect(describeFolder(root)).toEqual(
      before.map((line) => (line.startsWith("notes/3.txt") ? changed : line))
    )
    // Its old text can still be had by hand.
    expect(readdirSync(join(recordsFolder, "previous-versions"))).toHaveLength(1)
  })

  it("leaves an apply alone that the user is taking back", async () => {
    const { root, undoFolder, rollBack } = aFolder()
    const recordsFolder = await change({ root, undoFolder })
    await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, undoing: true }))
    const since = describeFolder(root)
    // The flag alone makes the roll back stand aside, and it counts nothing as kept or failed.
    expect(await rollBack(recordsFolder)).toEqual({ rolledBack: 0, kept: 0, failed: 0 })
    expect(describeFolder(root)).toEqual(since)
  })
})

describe("recoverCutApplies", () => {
  it.each([
    { what: "an apply that nobody has filed", isFiled: false, spoil: () => {}, isBack: true },
    { what: "a filed apply", isFiled: true, spoil: () => {}, isBack: false },
    {
      what: "an apply whose change set is damaged",
      isFiled: true,
      // Cut to 50 bytes, the change set can't be read any more, but it is there. Such an apply
      // counts as filed and has to stand.
      spoil: (recordsFolder: string) => truncateSync(join(recordsFolder, "change-set.json"), 50),
      isBack: false
    }
  ])("takes back $what: $isBack", async ({ isFiled, spoil, isBack }) => {
    const { root, undoFolder } = aFolder()
    const before = describeFolder(root)
    const recordsFolder = await change({ root, undoFolder, isFiled })
    spoil(recordsFolder)
    const after = describeFolder(root)
    await recoverCutApplies(undoFolder)
    expect(describeFolder(root)).toEqual(isBack ? before : after)
  })

  // The last sign of life decides. One second after it, the write may be the apply's or
  // somebody's, so the old text returns and the found text is kept beside it. After a minute of
  // silence it can only be somebody's, and stays in place.
  it.each([
    { when: "right after the cut", silentMs: 1000, isBeside: true },
    { when: "when the apply was over for certain", silentMs: 60_000, isBeside: false }
  ])("loses nothing that somebody has written $when", async ({ silentMs, isBeside }) => {
    const { root, undoFolder, at } = aFolder()
    const entries = tenNotes.slice(0, 1)
    const recordsFolder = await change({ root, undoFolder, entries, isFiled: false })
    const aliveAt = Date.now() - silentMs
    // The second note says that the entry was begun, and none says how it ended. That makes it the
    // step of which nobody knows how far it came.
    const notes = [{ aliveAt }, { index: 0, isBegun: true }].map((note) => JSON.stringify(note))
    writeFileSync(join(recordsFolder, "landings.jsonl"), `${notes.join("\n")}\n`)
    writeFileSync(at("notes/0.txt"), "Written since\n")
    await recoverCutApplies(undoFolder)
    const texts = ["notes/0.txt", "notes/0 (kept after a crash).txt"].map((name) =>
      existsSync(at(name)) ? readFileSync(at(name), "utf8") : null
    )
    expect(texts).toEqual(
      isBeside ? ["Old text 0\n", "Written since\n"] : ["Written since\n", null]
    )
  })

  it("leaves no file writable that was not, though it was cut off before its text", async () => {
    const { root, undoFolder, at } = aFolder()
    const before = describeFolder(root)
    const path = "/local-mount/read-only.txt"
    const entries = [
      { type: "file_modified", path, size: 0 },
      { type: "metadata_changed", kind: "file", path, mode: 0o444 }
    ] as const
    // Text and times are taken before the apply, to be put back below. The file then looks as if
    // the apply was stopped after it had made the file writable, but before it wrote the text.
    const text = readFileSync(at("read-only.txt"))
    const { atimeMs, mtimeMs } = statSync(at("read-only.txt"))
    const recordsFolder = await change({ root, undoFolder, entries, isFiled: false })
    // No note names the second entry, so the changed mode can't be put down to it.
    const notes = [{ aliveAt: Date.now() }, { index: 0, isBegun: true }]
    const lines = notes.map((note) => `${JSON.stringify(note)}\n`)
    writeFileSync(join(recordsFolder, "landings.jsonl"), lines.join(""))
    // The mode comes first, since a plain user can't write to the file otherwise, and the times
    // come last, since writing sets them anew. `utimesSync` takes seconds, hence the division.
    chmodSync(at("read-only.txt"), 0o644)
    writeFileSync(at("read-only.txt"), text)
    utimesSync(at("read-only.txt"), atimeMs / 1000, mtimeMs / 1000)
    await recoverCutApplies(undoFolder)
    expect(describeFolder(root)).toEqual(before)
  })

  it("keeps a file that somebody has saved anew after the cut", async () => {
    const { root, undoFolder, at } = aFolder()
    const entries = tenNotes.slice(0, 1)
    const recordsFolder = await change({ root, undoFolder, entries, isFiled: false })
    const notes = join(recordsFolder, "landings.jsonl")
    // Keeps just the first line of the notes, as if the apply was cut off before it could write
    // the rest.
    writeFileSync(notes, readFileSync(notes, "utf8").split("\n", 1).join("") + "\n")
    // This puts another file in place of the old one, so it can be told from what the apply wrote.
    saveAnew(at("notes/0.txt"))
    await recoverCutApplies(undoFolder)
    expect(readFileSync(at("notes/0.txt"), "utf8")).toBe("Mine\n")
  })

  it("takes an apply back once, also when something of it stays", async () => {
    const { root, undoFolder, at } = aFolder()
    const notes = { path: "/local-mount/notes", kind: "folder", mode: 0o700 } as const
    const entries = [{ type: "metadata_changed", ...notes } as const, ...tenNotes]
    await change({ root, undoFolder, entries, isFiled: false })
    // Makes one file stay behind, so the apply is not taken back in full.
    appendTo(at("notes/3.txt"))
    await recoverCutApplies(undoFolder)
    // The mask drops the bits for the kind of entry and leaves the permissions.
    expect(statSync(at("notes")).mode & 0o777).toBe(0o755)
    // A mode that is neither the old one nor the apply's. If the second recovery took the apply
    // back again, it would become 0755 once more.
    chmodSync(at("notes"), 0o711)
    await recoverCutApplies(undoFolder)
    expect(statSync(at("notes")).mode & 0o777).toBe(0o711)
  })

  it("gives the room of an old undo back, and says so", async () => {
    const { root, undoFolder, undo } = aFolder()
    const recordsFolder = await change({ root, undoFolder, entries: tenNotes })
    const after = describeFolder(root)
    // Dated 31 days back, which is old enough for the undo to end.
    const appliedAt = Date.now() - 31 * 24 * 60 * 60 * 1000
    await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, appliedAt }))
    await recoverCutApplies(undoFolder)
    expect(readdirSync(recordsFolder)).toEqual(["change-set.json"])
    expect(await undo()).toEqual({ type: "not_undoable", status: { state: "expired" } })
    // Only the means of undoing are given up. The applied changes themselves stay.
    expect(describeFolder(root)).toEqual(after)
  })

  it("ends the oldest undos when all of them keep too much", async () => {
    const { root, undoFolder } = aFolder()
    const ends: (string | undefined)[] = []
    const folders: string[] = []
    // From the oldest to the newest. The last two claim 6,000,000,001 bytes together and stay.
    // With the second it would be 12,000,000,001, so that one ends, and the first with it, though
    // it claims a single byte.
    for (const size of [1, 6e9, 6e9, 1]) {
      const recordsFolder = await change({ root, undoFolder, entries: tenNotes.slice(0, 1) })
      const entries = [{ ...deletedNote, size }]
      // Only the size in the records is changed, so the test needs no such room on the disk.
      await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, entries }))
      folders.push(recordsFolder)
    }
    await recoverCutApplies(undoFolder)
    for (const folder of folders) ends.push((await readChangeSet(folder))?.end?.state)
    expect(ends).toEqual(["expired", "expired", undefined, undefined])
  })

  it("leaves the old versions where they are when an undo can't use them", async () => {
    const { root, undoFolder, undo } = aFolder()
    const recordsFolder = await change({ root, undoFolder, entries: tenNotes })
    dropLine(join(recordsFolder, "journal.jsonl"))
    await undo()
    await recoverCutApplies(undoFolder)
    // All ten are still there: an undo that was refused for damaged records must not lead to the
    // old versions being cleared away.
    expect(readdirSync(join(recordsFolder, "previous-versions"))).toHaveLength(10)
  })

  it("waits for a disk that is not plugged in", async () => {
    const { root, undoFolder } = aFolder()
    const before = describeFolder(root)
    await change({ root, undoFolder, isFiled: false })
    renameSync(root, `${root}.unplugged`)
    // Recovery has to fail loudly here and keep its records. If it took the missing folder for
    // finished work, the second call would have nothing to bring back.
    await expect(recoverCutApplies(undoFolder)).rejects.toThrow("not taken back")
    renameSync(`${root}.unplugged`, root)
    await recoverCutApplies(undoFolder)
    expect(describeFolder(root)).toEqual(before)
  })

  it("lets work stand that could not be filed", async () => {
    const { root, undoFolder } = aFolder()
    const recordsFolder = await change({ root, undoFolder, isFiled: false })
    const after = describeFolder(root)
    // A full disk, for all that the filing knows.
    mkdirSync(join(recordsFolder, "change-set.json.new"))
    const changeSet = { ...CALL, entries: [], appliedAt: Date.now(), mountedRoot: root }
    // The folder at `change-set.json.new` is in the way of the filing, which answers false and
    // does not throw. Recovery then has to tell this finished apply from one that was cut off,
    // which it would take back.
    expect(await fileChangeSet(recordsFolder, changeSet)).toBe(false)
    await recoverCutApplies(undoFolder)
    expect(describeFolder(root)).toEqual(after)
  })

  it("finds every file whole, whatever was killed in the middle", async () => {
    const kills = await Promise.all([
      killWork({ task: "apply", line: 14, laterMs: 1 }),
      killWork({ task: "undo", line: 9, laterMs: 0 }),
      killWork({ task: "roll-back", line: 9, laterMs: 1 })
    ])
    // All three end alike: a killed apply is taken back, and a killed undo or roll back is brought
    // to its end.
    const isBack = { isApplied: false, difference: [] }
    expect(kills).toEqual([isBack, isBack, isBack])
  })
})

/**
 * Stands below the tests that use it. That works because they read it only when they run, after
 * the whole module has been evaluated.
 */
const deletedNote = { type: "file_deleted", path: "/local-mount/notes/0.txt", size: 0 } as const

function appendTo(path: string): void {
  appendFileSync(path, "Mine\n")
}

/** For a folder that is closed even for its owner. */
function openAndAddTo(path: string): void {
  // Has to come before the write, which the closed folder would refuse.
  chmodSync(dirname(path), 0o755)
  appendTo(path)
}

/** The third one. */
function dropLine(path: string): void {
  // The lines around the gap stay whole and readable, so the loss can't be noticed by a line that
  // fails to parse.
  writeFileSync(path, readFileSync(path, "utf8").split("\n").toSpliced(2, 1).join("\n"))
}

/**
 * Saves as many editors do: a new file is written beside the old one and takes its name, so the
 * path leads to another file and not just to other bytes.
 */
function saveAnew(path: string): void {
  writeFileSync(`${path}.new`, "Mine\n")
  renameSync(`${path}.new`, path)
}
