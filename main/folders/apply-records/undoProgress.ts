import { Schema } from "effect"
import { open, readFile } from "node:fs/promises"
import { join } from "node:path"
import { APPLY_RECORD_NAMES, UndoProgressRecord } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { readWholeLines } from "./readApplyJournal.ts"

export interface UndoProgress {
  /** Survives the end of the process. */
  readonly settle: (index: number, isReversed: boolean) => Promise<void>
  /** From here on it survives the end of the power, too. What was taken back has to be on disk before. */
  readonly sync: () => Promise<void>
  readonly close: () => Promise<void>
}

const decodeLine = Schema.decodeUnknownSync(Schema.fromJsonString(UndoProgressRecord))

/** How the records were settled, the journal's last one first. */
export async function readUndoProgress(
  recordsFolder: string,
  recordCount: number
): Promise<readonly boolean[]> {
  const path = join(recordsFolder, APPLY_RECORD_NAMES.undoProgress)
  const text = await readFile(path, "utf8").catch((error: unknown) => {
    if (readErrorCode(error) === "ENOENT") return ""
    throw error
  })
  return readWholeLines(text).map((line, position) => {
    const { index, isReversed } = decodeLine(line)
    if (index !== recordCount - 1 - position) throw new Error("Undo progress out of order")
    return isReversed
  })
}

export async function openUndoProgress(recordsFolder: string): Promise<UndoProgress> {
  const file = await open(join(recordsFolder, APPLY_RECORD_NAMES.undoProgress), "a+", 0o600)
  try {
    const bytes = await file.readFile()
    await file.truncate(bytes.lastIndexOf("\n") + 1)
  } catch (error) {
    await file.close()
    throw error
  }
  return {
    async settle(index, isReversed) {
      await file.appendFile(`${JSON.stringify({ index, isReversed })}\n`)
    },
    sync: () => file.datasync(),
    close: () => file.close()
  }
}
