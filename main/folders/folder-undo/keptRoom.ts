import { rm, statfs, writeFile } from "node:fs/promises"
import { join } from "node:path"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { readKeptBytes } from "#shared/desktop/files-layer/readKeptBytes.ts"
import {
  areRecordsHeld,
  type FiledApply,
  readUndoFolder,
  removeRecords,
  updateChangeSet
} from "../apply-records/index.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { inTurn } from "./inTurn.ts"

/** What all undos of an account may keep on the disk. */
const MAX_KEPT_BYTES = 10_000_000_000

/** Enough for the records of a large change. Without them nothing may be deleted, not even to make room. */
const RECORDS_BYTES = 8_000_000
const RESERVE_NAME = "reserve"

/** Keeps room for the records of a change, for the time when the disk is full. */
export async function reserveRoom(undoFolder: string): Promise<void> {
  const path = join(undoFolder, RESERVE_NAME)
  if ((await readFreeBytes(undoFolder)) < 10 * RECORDS_BYTES) return
  // Bytes that a volume can't leave out.
  await writeFile(path, Buffer.alloc(RECORDS_BYTES, "room "), { flag: "wx", mode: 0o600 }).catch(
    (error: unknown) => {
      if (readErrorCode(error) !== "EEXIST") throw error
    }
  )
}

/** On a full disk the reserve gives way first, and then the oldest undos. */
export async function makeRoomForRecords(undoFolder: string): Promise<void> {
  const isFull = async () => (await readFreeBytes(undoFolder)) < RECORDS_BYTES / 4
  if (!(await isFull())) return
  await rm(join(undoFolder, RESERVE_NAME), { force: true })
  await inTurn(async () => {
    for (const apply of (await isFull()) ? await listUndoable(undoFolder) : []) {
      await expire(apply)
      if (!(await isFull())) return
    }
  })
}

export function isBeyondLimit(filed: readonly FiledApply[]): boolean {
  const kept = filed.map(({ changeSet }) => (changeSet.end ? 0 : readKeptBytes(changeSet.entries)))
  return kept.reduce((sum, size) => sum + size, 0) > MAX_KEPT_BYTES
}

/** Ends the oldest undos while all of them keep more than they may. */
export function expireBeyondLimit(
  undoFolder: string,
  /** Whoever has just deleted something can still take it back, however large it is. */
  { isLastKept }: { readonly isLastKept: boolean }
): Promise<void> {
  return inTurn(async () => {
    const undoable = await listUndoable(undoFolder)
    const sizes = undoable.map(({ changeSet }) => readKeptBytes(changeSet.entries))
    let kept = sizes.reduce((sum, size) => sum + size, 0)
    for (const [index, apply] of undoable.entries()) {
      if (kept <= MAX_KEPT_BYTES || (isLastKept && index === undoable.length - 1)) return
      await expire(apply)
      kept -= sizes[index] ?? 0
    }
  })
}

/** The records go, and the change set says so. */
export async function expire({ recordsFolder, changeSet }: FiledApply): Promise<void> {
  const end = { state: CHANGE_SET_UNDO_STATES.expired }
  const tell = () => updateChangeSet(recordsFolder, (current) => ({ ...current, end }))
  try {
    await tell()
    await removeRecords({ recordsFolder, changeSet })
  } catch (error) {
    if (readErrorCode(error) !== "ENOSPC") throw error
    await removeRecords({ recordsFolder, changeSet })
    await tell()
  }
}

/** The oldest first. */
async function listUndoable(undoFolder: string): Promise<readonly FiledApply[]> {
  const { filed } = await readUndoFolder(undoFolder)
  return filed.filter(
    ({ recordsFolder, changeSet: { end, undoing } }) =>
      end === undefined && undoing !== true && !areRecordsHeld(recordsFolder)
  )
}

async function readFreeBytes(folder: string): Promise<number> {
  const { bavail, bsize } = await statfs(folder)
  return bavail * bsize
}
