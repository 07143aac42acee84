import { Option, Schema } from "effect"
import { closeSync, constants, fdatasync, fstatSync, openSync, writeSync } from "node:fs"
import { readFile } from "node:fs/promises"
import { join } from "node:path"
import { promisify } from "node:util"
import {
  APPLY_RECORD_NAMES,
  type Landing,
  LandingNote
} from "#shared/desktop/files-layer/ApplyRecords.ts"
import { readErrorCode } from "../disk-access/index.ts"
import { toSealNote } from "./seal.ts"

/** Notes are written at once and synced once: they survive a process that ends, which is what they tell of. */
export interface LandingNotes {
  /** The apply is at work at this moment. */
  readonly live: () => void
  readonly begin: (index: number) => void
  /** A step that has begun and changed nothing. It needs no room, on a full disk least of all. */
  readonly withdraw: (index: number) => void
  /** Without an index, the notes are those of an undo. */
  readonly land: (landings: readonly Landing[], index?: number) => void
  readonly seal: () => Promise<void>
  /** A roll back has come to its end, and leaves something. */
  readonly end: () => void
  readonly sync: () => Promise<void>
  readonly close: () => void
}

const decodeNote = Schema.decodeUnknownOption(Schema.fromJsonString(LandingNote))

/** A copied folder has a landing for all that it holds. */
const MAX_LANDINGS_PER_LINE = 500

export function openLandingNotes(recordsFolder: string): LandingNotes {
  const path = join(recordsFolder, APPLY_RECORD_NAMES.landings)
  // Not for appending: a withdrawn step's line is written over.
  const file = openSync(path, constants.O_RDWR | constants.O_CREAT, 0o600)
  let length = fstatSync(file).size
  const begun = new Map<number, number>()
  let lifeSignAt: number | null = null
  // Whatever an end of the power has left there, the next line is whole.
  if (length > 0) write("\n")

  return {
    live() {
      // As long as the last one, until the year 2286.
      const line = `{"aliveAt":${Date.now()}}\n`
      if (lifeSignAt !== null) {
        writeSync(file, line, lifeSignAt)
        return
      }
      lifeSignAt = length
      write(line)
    },
    begin(index) {
      begun.set(index, length)
      write(toBegunLine(index, true))
    },
    withdraw(index) {
      const position = begun.get(index)
      if (position !== undefined) writeSync(file, toBegunLine(index, false), position)
    },
    land(landings, index) {
      const of = index === undefined ? {} : { index }
      for (let start = 0; start === 0 || start < landings.length; start += MAX_LANDINGS_PER_LINE) {
        const landed = landings.slice(start, start + MAX_LANDINGS_PER_LINE)
        write(`${JSON.stringify({ ...of, landed })}\n`)
      }
    },
    async seal() {
      write(`${await toSealNote(recordsFolder)}\n`)
    },
    end: () => write('{"isEnded":true}\n'),
    sync: () => promisify(fdatasync)(file),
    close: () => closeSync(file)
  }

  function write(line: string) {
    const bytes = Buffer.from(line)
    for (let written = 0; written < bytes.length;) {
      written += writeSync(file, bytes, written, bytes.length - written, length + written)
    }
    length += bytes.length
  }
}

/** In order. A damaged line is left out: notes only add to what the journal says. */
export async function readLandingNotes(recordsFolder: string): Promise<readonly LandingNote[]> {
  const text = await readFile(join(recordsFolder, APPLY_RECORD_NAMES.landings), "utf8").catch(
    (error: unknown) => {
      if (readErrorCode(error) === "ENOENT") return ""
      throw error
    }
  )
  return text.split("\n").flatMap((line) => Option.toArray(decodeNote(line)))
}

/** Both have the same length. */
function toBegunLine(index: number, isBegun: boolean): string {
  return `{"index":${index},"isBegun":${isBegun ? "true " : "false"}}\n`
}
