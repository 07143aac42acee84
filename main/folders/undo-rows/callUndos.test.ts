/*
 * Runs the undo rows and undo folders against real temporary directories, with a silent logger.
 * Each test changes a shared folder through the fixture, so that records land in an undo folder,
 * then starts one or more instances on that folder and compares the rows told and the folder's
 * contents. A later start shares no memory with an earlier one, so what it tells has to come from
 * the records on disk.
 */
import { mkdirSync, mkdtempSync, realpathSync, renameSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { describe, expect, it, onTestFinished, vi } from "vitest"
import type { ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import { updateChangeSet } from "../apply-records/index.ts"
import { CALL, change, describeFolder, fillFolder } from "../folder-undo/fixtures/changedFolder.ts"
import { createCallUndos } from "./createCallUndos.ts"
import { createUndoFolders } from "./createUndoFolders.ts"

const log = { debug() {}, info() {}, warn() {}, error() {} }
const { toolCallId } = CALL

/**
 * The shared folder and the undo home lie side by side, so undo records never show up in a
 * description of the shared folder. The undo folder is named "one", which is also the account name
 * that the last test opens.
 */
function aFolder() {
  const home = realpathSync(mkdtempSync(join(tmpdir(), "undo-rows-")))
  onTestFinished(() => rmSync(home, { recursive: true, force: true }))
  const root = join(home, "shared")
  mkdirSync(root)
  fillFolder(root)
  return { root, undoHome: join(home, "undo"), undoFolder: join(home, "undo", "one") }
}

/** As the app is after a start. */
function start(undoFolder: string) {
  const undos = createCallUndos(log)
  // Keeps each list in the order told, so a test can also see rows that were told needlessly.
  const told: (readonly UndoRow[] | null)[] = []
  onTestFinished(undos.followChat({ undoFolder, chatId: CALL.chatId }, (rows) => told.push(rows)))
  return { undos, told, undo: () => undos.undo({ undoFolder, ...CALL }) }
}

const title: ChangeTitle = {
  changes: [
    {
      action: "delete",
      noun: "file",
      count: 1,
      name: "gone.txt",
      newName: null,
      place: { displayPath: "~/Notes", kind: "folder", folderCount: 1 },
      from: null,
      innerFileCount: 0
    }
  ],
  otherChanges: null
}

describe("the rows of a chat", () => {
  it("follow what is changed and taken back, and are the same after a restart", async () => {
    const { root, undoFolder } = aFolder()
    const before = describeFolder(root)
    const { told, undo, undos } = start(undoFolder)
    // The empty list has to arrive before the change is made. Otherwise the first read could
    // already find the change, and the list would start with a row.
    await vi.waitFor(() => expect(told).toEqual([[]]))

    const recordsFolder = await change({ root, undoFolder })
    await vi.waitFor(() => expect(told).toHaveLength(2))
    // Whoever words it takes longer than the change.
    await updateChangeSet(recordsFolder, (changeSet) => ({
      ...changeSet,
      title: JSON.stringify(title)
    }))
    await vi.waitFor(() => expect(told).toHaveLength(3))

    expect(await undo()).toEqual({ type: "undone", trashedCount: 0 })
    expect(describeFolder(root)).toEqual(before)
    const last = [{ toolCallId, state: "undone", title }]
    // The undo resolves without waiting for its followers to read again, so the last rows may come
    // a moment later.
    await vi.waitFor(() => expect(told.at(-1)).toEqual(last))
    // Comparing the whole history shows that no rows were told twice and that the running undo was
    // never shown as stopped.
    expect(told).toEqual([
      [],
      [{ toolCallId, state: "undoable" }],
      [{ toolCallId, state: "undoable", title }],
      last
    ])
    expect(await undos.readUndoneComputerCallIds(undoFolder, CALL.chatId)).toEqual([toolCallId])

    const restarted = start(undoFolder)
    await vi.waitFor(() => expect(restarted.told).toEqual([last]))
    // The status is null because the call was undone: only an expired or unavailable call has an
    // end to report.
    expect(await restarted.undo()).toEqual({ type: "not_undoable", status: null })
  })

  it("tell of an undo that was stopped", async () => {
    const { root, undoFolder } = aFolder()
    const recordsFolder = await change({ root, undoFolder })
    // Leaves the records as an undo does that began and never ended. The new instance has no such
    // call under way, so it takes the mark at its word.
    await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, undoing: true }))
    const { told } = start(undoFolder)
    const row = { toolCallId, state: "undoable", reason: "undoStopped" }
    await vi.waitFor(() => expect(told).toEqual([[row]]))
  })
})

it("tells of an undo whose records are damaged, also after a restart", async () => {
  const { root, undoFolder } = aFolder()
  const recordsFolder = await change({ root, undoFolder })
  rmSync(join(recordsFolder, "journal.jsonl"))
  const status = { state: "unavailable", reason: "recordsDamaged" }
  expect(await start(undoFolder).undo()).toEqual({ type: "not_undoable", status })
  // This instance did not see the undo fail, so the reason has to be on file.
  const { told } = start(undoFolder)
  await vi.waitFor(() => expect(told).toEqual([[{ toolCallId, ...status }]]))
})

it("takes a call back whole or not at all", async () => {
  const { root, undoFolder } = aFolder()
  const note = { type: "file_deleted", path: "/local-mount/gone.txt", size: 0 } as const
  const recordsFolder = await change({ root, undoFolder, entries: [note] })
  // The second change belongs to the same call, which now has two change sets. Only the first is
  // marked as expired below, yet that is enough to keep both.
  await change({ root, undoFolder, entries: [{ ...note, path: "/local-mount/one.txt" }] })
  const end = { state: "expired" } as const
  await updateChangeSet(recordsFolder, (changeSet) => ({ ...changeSet, end }))
  // Described after both changes, so the comparison at the end would show even a partial undo.
  const since = describeFolder(root)
  expect(await start(undoFolder).undo()).toEqual({ type: "not_undoable", status: end })
  expect(describeFolder(root)).toEqual(since)
})

describe("undo folders", () => {
  it("take back what was cut off for any account before one is opened", async () => {
    // Both accounts keep their records under the undo home of the first folder. The undo home of
    // the second is not used.
    const [one, other] = [aFolder(), aFolder()]
    const before = [one, other].map(({ root }) => describeFolder(root))
    const { undoHome } = one
    await change({ ...one, isFiled: false })
    await change({ root: other.root, undoFolder: join(undoHome, "other"), isFiled: false })
    // Its disk is not plugged in.
    renameSync(other.root, `${other.root}.away`)

    const folders = createUndoFolders({ home: undoHome, log })
    // Opening a third account goes through the records of the other two. The one whose folder is
    // away fails, but it stops neither the recovery of the first nor the opening.
    expect(await folders.open("third")).toBe(join(undoHome, "third"))
    expect(describeFolder(one.root)).toEqual(before[0])
    renameSync(`${other.root}.away`, other.root)
    // Account "one" has nothing left to recover. Opening it still tries the other account again,
    // since that one was kept as unsettled.
    await folders.open("one")
    expect(describeFolder(other.root)).toEqual(before[1])
  })
})
