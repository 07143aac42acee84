import { hash } from "node:crypto"
import { readFile } from "node:fs/promises"
import { join } from "node:path"
import { APPLY_RECORD_NAMES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { readErrorCode } from "../disk-access/index.ts"

/** No text in a note can hold it: its quotes would be escaped. */
const START = '{"seal":"'

/**
 * The last note of a finished apply tells its journal and all notes before it. A line that is gone or differs
 * would otherwise pass for a step that was never made, and its change for one that was taken back.
 */
export async function toSealNote(recordsFolder: string): Promise<string> {
  const notes = await readBytes(recordsFolder, APPLY_RECORD_NAMES.landings)
  return `${START}${await toSeal(recordsFolder, notes)}"}`
}

/** "open" for an apply that has not come to its end. */
export async function readSealState(recordsFolder: string): Promise<"open" | "whole" | "broken"> {
  const notes = await readBytes(recordsFolder, APPLY_RECORD_NAMES.landings)
  const start = notes.indexOf(START)
  if (start === -1) return "open"
  const seal = await toSeal(recordsFolder, notes.subarray(0, start))
  return notes.subarray(start).indexOf(`${START}${seal}"}\n`) === 0 ? "whole" : "broken"
}

async function toSeal(recordsFolder: string, notes: Uint8Array): Promise<string> {
  const journal = await readBytes(recordsFolder, APPLY_RECORD_NAMES.journal)
  return hash("sha256", Buffer.concat([journal, notes]))
}

async function readBytes(recordsFolder: string, name: string): Promise<Buffer> {
  try {
    return await readFile(join(recordsFolder, name))
  } catch (error) {
    // An apply without a step has no journal.
    if (readErrorCode(error) === "ENOENT") return Buffer.alloc(0)
    throw error
  }
}
