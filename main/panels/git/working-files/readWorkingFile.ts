/*
 * Reads one entry of the working copy into its bytes, digest and git mode. The mode decides the
 * way: a link gives the path it holds, and anything else is opened as a regular file and read up
 * to the limit.
 */
import { constants } from "node:fs"
import { lstat, readlink } from "node:fs/promises"
import {
  canWrite,
  digestOf,
  openRegularFile,
  readAtMost,
  type Content
} from "../../file-contents/index.ts"
import type { WorkingSide } from "../changes/ChangedPath.ts"

export interface WorkingFile extends Content {
  readonly mode: string
  readonly isWritable: boolean
}

const LINK_MODE = "120000"

/** Null for a file that is too large. Never waits for a pipe, and never follows a link. */
export async function readWorkingFile(
  path: string | Buffer,
  side: WorkingSide,
  maxBytes: number
): Promise<WorkingFile | null> {
  // The disk is asked only when the side brings no mode of its own.
  const mode = side.mode ?? (await readMode(path))
  if (mode === LINK_MODE) {
    const bytes = await readlink(path, { encoding: "buffer" })
    return { mode, bytes, digest: digestOf(bytes), isWritable: false }
  }
  await using file = await openRegularFile(path, constants.O_RDONLY)
  const content = await readAtMost(file, maxBytes)
  // A null from `readAtMost` is handed on as it is, before anybody asks whether the path can be
  // written.
  return content && { mode, ...content, isWritable: await canWrite(path) }
}

async function readMode(path: string | Buffer): Promise<string> {
  const stats = await lstat(path)
  if (stats.isSymbolicLink()) return LINK_MODE
  // Only the owner's execute bit counts: 0o755 becomes "100755", and 0o644 becomes "100644".
  return stats.mode & constants.S_IXUSR ? "100755" : "100644"
}
