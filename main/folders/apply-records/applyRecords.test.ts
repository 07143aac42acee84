/*
 * Checks the records that an apply leaves on disk and what an undo makes of them, with real files
 * in a temporary folder for each test. The journal and the undo progress are cut off in the middle
 * of a line, as a full disk or a crash would do, and must go on with whole lines. Further tests
 * sort the undo folder, let two updates of a change set meet, and clear left-over copies beside
 * files that must stay. The last one follows a moved folder in memory only.
 */
import {
  appendFileSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync
} from "node:fs"
import { realpath } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { describe, expect, it, onTestFinished } from "vitest"
import type {
  AppliedChangeSet,
  ApplyJournalRecord
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { updateChangeSet, writeChangeSet } from "./changeSetFile.ts"
import { createApplyJournal } from "./createApplyJournal.ts"
import { readApplyJournal } from "./readApplyJournal.ts"
import { readUndoFolder } from "./readUndoFolder.ts"
import { clearStagedCopies, removeRecords, toStagePrefix } from "./removeRecords.ts"
import { createStandings } from "./standings.ts"
import { openUndoProgress, readUndoProgress } from "./undoProgress.ts"

/**
 * The digits before the dash are a time in milliseconds, which readUndoFolder gives back as
 * preparedAt. The temporary folder may itself be reached through a link, as on macOS, so its real
 * path is used.
 */
async function aRecordsFolder(name = "1700000000000-0123456789abcdef") {
  const home = await realpath(mkdtempSync(join(tmpdir(), "records-")))
  onTestFinished(() => rmSync(home, { recursive: true, force: true }))
  const recordsFolder = join(home, "undo", name)
  const root = join(home, "shared")
  mkdirSync(recordsFolder, { recursive: true })
  mkdirSync(root)
  return { home, recordsFolder, undoFolder: join(home, "undo"), root }
}

/**
 * Records name paths below /local-mount, while the files lie below root: "in/a" in a record
 * belongs to the folder root/in.
 */
function aRecord(path: string): ApplyJournalRecord {
  return { entry: { type: "file_deleted", path: `/local-mount/${path}`, size: 1 } }
}

function aChangeSet(more: Partial<AppliedChangeSet> = {}): AppliedChangeSet {
  return {
    entries: [],
    chatId: "chat",
    toolCallId: "call",
    appliedAt: 1,
    mountedRoot: "/",
    ...more
  }
}

describe("the journal", () => {
  it("holds whole records, also after an append that failed half-way", async () => {
    const { recordsFolder } = await aRecordsFolder()
    const path = join(recordsFolder, "journal.jsonl")
    let isFull = false
    // Plays the disk: once full, it takes 20 bytes of the line and then fails, which leaves a torn
    // record behind.
    const journal = createApplyJournal(path, async (_, lines) => {
      appendFileSync(path, isFull ? lines.subarray(0, 20) : lines)
      if (isFull) throw new Error("ENOSPC")
    })
    expect(await journal.append(aRecord("a"))).toBe(0)
    isFull = true
    await expect(journal.append(aRecord("b"))).rejects.toThrow("ENOSPC")
    // The failed append has cut the file back to the length of the first record, so no part of "b"
    // is left.
    expect(readFileSync(path, "utf8")).toBe(`${JSON.stringify(aRecord("a"))}\n`)
    isFull = false
    // Started without waiting for one another: "c" is being written while "d" and "e" queue up,
    // and those two then go to disk as one batch. The failed "b" used up no index, so the numbers
    // go on at 1.
    const appended = ["c", "d", "e"].map((name) => journal.append(aRecord(name)))
    expect(await Promise.all(appended)).toEqual([1, 2, 3])
    const { records } = await readApplyJournal(recordsFolder)
    expect(records).toEqual(["a", "c", "d", "e"].map(aRecord))
  })

  it("reads as empty when there is none", async () => {
    const { recordsFolder } = await aRecordsFolder()
    expect(await readApplyJournal(recordsFolder)).toEqual({ records: [], lastRecordAt: null })
  })
})

describe("the progress of an undo", () => {
  it("drops a torn line, and goes on behind the last whole one", async () => {
    const { recordsFolder } = await aRecordsFolder()
    const path = join(recordsFolder, "undo-progress.jsonl")
    // An undo runs from the last record to the first, so with three records the progress begins at
    // index 2. The second line breaks off in the middle of a key.
    writeFileSync(path, '{"index":2,"isReversed":true}\n{"index":1,"isRev')
    // 3 is the number of records in the journal. Just the whole line counts, which gives one
    // result.
    expect(await readUndoProgress(recordsFolder, 3)).toEqual([true])
    // Opening has to remove the torn line first, or the next one would be glued to its remains.
    const progress = await openUndoProgress(recordsFolder)
    await progress.settle(1, false)
    await progress.close()
    expect(readFileSync(path, "utf8")).toBe(
      '{"index":2,"isReversed":true}\n{"index":1,"isReversed":false}\n'
    )
  })

  it("is not read when it belongs to another journal", async () => {
    const { recordsFolder } = await aRecordsFolder()
    // Index 0 would come first only for a journal with a single record. Three records need 2
    // there.
    writeFileSync(join(recordsFolder, "undo-progress.jsonl"), '{"index":0,"isReversed":true}\n')
    await expect(readUndoProgress(recordsFolder, 3)).rejects.toThrow("Undo progress out of order")
  })
})

describe("the undo folder", () => {
  it("tells filed, unfiled and damaged applies apart", async () => {
    // The folder with the earliest time in its name gets the later appliedAt. The expected order,
    // 10 before 20, thus shows that filed applies are sorted by appliedAt and not by name.
    const { undoFolder, recordsFolder: late } = await aRecordsFolder("1700000000001-00000000")
    const [early, unfiled, damaged, other] = [
      "1700000000002-00000000",
      "1700000000003-00000000",
      "1700000000004-00000000",
      "notes"
    ].map((name) => join(undoFolder, name)) as [string, string, string, string]
    // The folder "notes" has no time in its name and must turn up in none of the three lists.
    for (const folder of [early, unfiled, damaged, other]) mkdirSync(folder)
    await writeChangeSet(late, aChangeSet({ appliedAt: 20 }))
    await writeChangeSet(early, aChangeSet({ appliedAt: 10 }))
    // Text that can't be parsed makes an apply damaged, whereas the unfiled one has no such file
    // at all.
    writeFileSync(join(damaged, "change-set.json"), "{")
    expect(await readUndoFolder(undoFolder)).toEqual({
      filed: [
        { recordsFolder: early, changeSet: aChangeSet({ appliedAt: 10 }) },
        { recordsFolder: late, changeSet: aChangeSet({ appliedAt: 20 }) }
      ],
      unfiled: [{ recordsFolder: unfiled, preparedAt: 1_700_000_000_003 }],
      damaged: [{ recordsFolder: damaged, preparedAt: 1_700_000_000_004 }]
    })
  })

  it("loses neither a late title nor the state of an undo", async () => {
    const { recordsFolder, undoFolder } = await aRecordsFolder()
    await writeChangeSet(recordsFolder, aChangeSet())
    // Both updates are started at once. updateChangeSet lets the second wait for the first, so it
    // reads a change set that already has the title. If both read the original, the later write
    // would drop the other's field.
    await Promise.all([
      updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, title: "Tidy up" })),
      updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, undoing: true }))
    ])
    const { filed } = await readUndoFolder(undoFolder)
    expect(filed[0]?.changeSet).toEqual(aChangeSet({ title: "Tidy up", undoing: true }))
  })
})

describe("copies that an undo has left", () => {
  it("go, and nothing else does", async () => {
    const { home, recordsFolder, root } = await aRecordsFolder()
    const prefix = toStagePrefix(recordsFolder)
    const elsewhere = join(home, "elsewhere")
    // Both folders get files of the same names, so only the place can decide which of them go.
    for (const folder of [join(root, "in"), elsewhere]) {
      mkdirSync(folder)
      writeFileSync(join(folder, `${prefix}7`), "")
      writeFileSync(join(folder, `${prefix}7-aside`), "")
    }
    // A folder that is named like a copy has to stay.
    mkdirSync(join(root, "in", `${prefix}8`))
    // The journal below names "link/b". Following that link would lead out of root, into the other
    // folder.
    symlinkSync(elsewhere, join(root, "link"))
    const lines = ["in/a", "link/b"].map((path) => `${JSON.stringify(aRecord(path))}\n`)
    writeFileSync(join(recordsFolder, "journal.jsonl"), lines.join(""))
    await clearStagedCopies(recordsFolder, root)
    // Of the three entries only the plain file ending in 7 is gone.
    expect(readdirSync(join(root, "in")).toSorted()).toEqual([`${prefix}7-aside`, `${prefix}8`])
    expect(readdirSync(elsewhere)).toHaveLength(2)

    await writeChangeSet(recordsFolder, aChangeSet({ mountedRoot: root }))
    // The journal goes, and the change set stays.
    await removeRecords({ recordsFolder, changeSet: aChangeSet({ mountedRoot: root }) })
    expect(readdirSync(recordsFolder)).toEqual(["change-set.json"])
  })
})

// After the move, "/m/a" is recorded as empty, and the mark isMade has gone along to "/m/b". What
// had landed at "/m/a/x" now counts as "/m/b/x", so no line for the old path is left, and the last
// call then records that nothing is there any more.
it("moves a folder with all that has landed in it", () => {
  const standings = createStandings()
  standings.land({ path: "/m/a", entry: aFolderEntry("1"), isMade: true })
  standings.land({ path: "/m/a/x", entry: aFolderEntry("2") })
  standings.land({ path: "/m/b", from: "/m/a", entry: aFolderEntry("1") })
  standings.land({ path: "/m/b/x", entry: null })
  // A path with nothing at it has a null entry, which shows here as an undefined identity.
  const all = standings.all().map(({ path, entry, isMade }) => [path, entry?.identity, isMade])
  expect(all).toEqual([
    ["/m/a", undefined, false],
    ["/m/b", "1", true],
    ["/m/b/x", undefined, false]
  ])
})

function aFolderEntry(identity: string) {
  return { identity, kind: "folder", changedNs: "1" } as const
}
