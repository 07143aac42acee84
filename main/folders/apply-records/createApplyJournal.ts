import { open, truncate } from "node:fs/promises"
import type { ApplyJournalRecord } from "#shared/desktop/files-layer/ApplyRecords.ts"

export interface JournalAppender {
  /** Gives the record's index once it is on disk: only then may its step change anything. */
  readonly append: (record: ApplyJournalRecord) => Promise<number>
}

/** The journal of an apply under way. */
export interface ApplyJournal<Step> {
  readonly append: (record: ApplyJournalRecord) => Promise<Step>
}

type AppendLines = (journalPath: string, lines: Uint8Array) => Promise<void>

interface WaitingLine {
  readonly line: Buffer
  readonly resolve: (index: number) => void
  readonly reject: (error: unknown) => void
}

/** Starts a new journal. It holds whole records only: what could not be appended is cut off again. */
export function createApplyJournal(
  journalPath: string,
  appendLines: AppendLines = appendSynced
): JournalAppender {
  let length = 0
  let count = 0
  let isTorn = false
  let isWriting = false
  let waiting: WaitingLine[] = []

  return {
    append: (record) =>
      new Promise((resolve, reject) => {
        waiting.push({ line: Buffer.from(`${JSON.stringify(record)}\n`), resolve, reject })
        if (!isWriting) void writeWaiting()
      })
  }

  /** Lines that come while the disk is busy go there together. */
  async function writeWaiting() {
    isWriting = true
    while (waiting.length > 0) {
      const batch = waiting
      waiting = []
      const lines = Buffer.concat(batch.map(({ line }) => line))
      try {
        if (isTorn) await truncate(journalPath, length)
        isTorn = true
        await appendLines(journalPath, lines)
        isTorn = false
        length += lines.length
        for (const { resolve } of batch) resolve(count++)
      } catch (error) {
        // When even this fails, the next append tries again first.
        await truncate(journalPath, length).catch(() => {})
        for (const { reject } of batch) reject(error)
      }
    }
    isWriting = false
  }
}

async function appendSynced(path: string, lines: Uint8Array): Promise<void> {
  const file = await open(path, "a")
  try {
    await file.writeFile(lines)
    await file.datasync()
  } finally {
    await file.close()
  }
}
