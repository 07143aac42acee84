import { Effect } from "effect"
import { constants } from "node:fs"
import { mkdir, open, rm, type FileHandle } from "node:fs/promises"
import { dirname } from "node:path"
import type { SaveFileResult } from "#shared/desktop/modules/index.ts"
import { digestOf } from "./digestOf.ts"
import { openRegularFile, readAtMost } from "./openRegularFile.ts"
import { replaceFile, writeBytes } from "./replaceFile.ts"
import { withFileLock } from "./withFileLock.ts"

export interface EditedText {
  /** From the folder that the page shows, with "/" between the names. */
  readonly path: string
  readonly text: string
  /** Of the content that was edited. Null makes the file anew, where there is none. */
  readonly baseDigest: string | null
}

/** What grew larger than this is no longer what somebody edited here. */
const LIMIT_BYTES = 64 * 1024 * 1024
const BYTE_ORDER_MARK = Buffer.from("\uFEFF")

/**
 * Writes a text into a file, if that is still the one that was edited. Both panels that edit files do it here,
 * so that neither writes over the other. Fails with the system's own error.
 */
export const replaceText = (
  file: string,
  edited: Pick<EditedText, "text" | "baseDigest">
): Effect.Effect<SaveFileResult, unknown> =>
  withFileLock(
    file,
    // Whoever has begun to write ends it, also when the page goes.
    Effect.uninterruptible(
      Effect.tryPromise({ try: () => writeOnce(file, edited), catch: (error) => error })
    )
  )

async function writeOnce(
  path: string,
  edited: Pick<EditedText, "text" | "baseDigest">
): Promise<SaveFileResult> {
  const bytes = Buffer.from(edited.text)
  if (edited.baseDigest === null && (await makeFile(path, bytes))) {
    return { _tag: "Saved", digest: digestOf(bytes) }
  }
  return replaceOnce(path, edited)
}

/** False when something is in its place. */
async function makeFile(path: string, bytes: Buffer): Promise<boolean> {
  await mkdir(dirname(path), { recursive: true })
  const made = await open(path, "wx").catch((error: NodeJS.ErrnoException) => {
    if (error.code === "EEXIST") return null
    throw error
  })
  if (!made) return false
  await using file = made
  try {
    await file.writeFile(bytes)
  } catch (error) {
    // Half a text would pass for the whole.
    await rm(path, { force: true })
    throw error
  }
  return true
}

async function replaceOnce(
  path: string,
  { text, baseDigest }: Pick<EditedText, "text" | "baseDigest">
): Promise<SaveFileResult> {
  await using file = await openRegularFile(path, constants.O_RDWR)
  const opened = await file.stat({ bigint: true })
  const before = await readAtMost(file, LIMIT_BYTES)
  if (!before) throw Object.assign(new Error("The file is too large"), { code: "EFBIG" })
  const after = withMarkOf(before.bytes, Buffer.from(text))
  const digest = digestOf(after)
  // Whoever missed the answer saves once more.
  if (before.digest === digest) return { _tag: "Saved", digest }
  if (before.digest !== baseDigest) return { _tag: "Conflict", digest: before.digest }
  const replaced = await replaceFile(path, opened, after)
  // Somebody else was faster.
  if (replaced === "changed") return replaceOnce(path, { text, baseDigest })
  if (replaced === "impossible") await replaceBytes(file, before.bytes, after)
  return { _tag: "Saved", digest }
}

/** Editors do not show the mark, and take it off. */
function withMarkOf(before: Buffer, after: Buffer): Buffer {
  const hasMark = (bytes: Buffer) =>
    bytes.subarray(0, BYTE_ORDER_MARK.length).equals(BYTE_ORDER_MARK)
  return hasMark(before) && !hasMark(after) ? Buffer.concat([BYTE_ORDER_MARK, after]) : after
}

/** In place, for a file that another one can't stand for. */
async function replaceBytes(file: FileHandle, before: Buffer, after: Buffer): Promise<void> {
  try {
    await writeBytes(file, after)
  } catch (error) {
    // The disk is full, say. For what was there before it has room.
    await writeBytes(file, before)
    throw error
  }
}
