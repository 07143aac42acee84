import { Schema } from "effect"
import { constants } from "node:fs"
import { open } from "node:fs/promises"
import { join } from "node:path"
import { APPLY_RECORD_NAMES, ApplyJournalRecord } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { readErrorCode } from "../disk-access/index.ts"

export interface ApplyJournalText {
  /** In the order in which the apply did its steps. */
  readonly records: readonly ApplyJournalRecord[]
  /** In milliseconds. Null when there is no journal. */
  readonly lastRecordAt: number | null
}

const decodeRecord = Schema.decodeUnknownSync(Schema.fromJsonString(ApplyJournalRecord))

export async function readApplyJournal(recordsFolder: string): Promise<ApplyJournalText> {
  const path = join(recordsFolder, APPLY_RECORD_NAMES.journal)
  try {
    const file = await open(path, constants.O_RDONLY | constants.O_NOFOLLOW)
    try {
      const { mtimeMs } = await file.stat()
      return { records: parseJournal(await file.readFile("utf8")), lastRecordAt: mtimeMs }
    } finally {
      await file.close()
    }
  } catch (error) {
    if (readErrorCode(error) === "ENOENT") return { records: [], lastRecordAt: null }
    throw error
  }
}

function parseJournal(text: string): readonly ApplyJournalRecord[] {
  return readWholeLines(text).map((line) => decodeRecord(line))
}

/** The last line has no end when its writer was cut off. Nothing was done on the strength of it. */
export function readWholeLines(text: string): readonly string[] {
  return text.split("\n").slice(0, -1)
}
