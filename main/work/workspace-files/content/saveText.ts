import { createHash } from "node:crypto"
import { constants } from "node:fs"
import type { FileHandle } from "node:fs/promises"
import { FilesError, type SaveFileResult } from "#shared/desktop/modules/index.ts"
import { KeyedQueue } from "../../agent-runtime/index.ts"
import { findItem } from "../paths/findItem.ts"
import { toFilesError } from "../paths/toFilesError.ts"
import { openRegularFile, readAtMost } from "./openRegularFile.ts"

export interface EditedText {
  readonly path: string
  readonly text: string
  /** Of the content that was edited. */
  readonly baseDigest: string
}

/** What grew larger than this is no longer what somebody edited here. */
const LIMIT_BYTES = 64 * 1024 * 1024
const BYTE_ORDER_MARK = Buffer.from("\uFEFF")

const files = new KeyedQueue<string>()

/** Writes a text file of the workspace, if it is still the one that was edited. */
export async function saveText(folder: string, edited: EditedText): Promise<SaveFileResult> {
  try {
    const { path } = await findItem(folder, edited.path)
    return await files.run(path, () => replaceText(path, edited))
  } catch (error) {
    const failure = toFilesError(error)
    if (failure.code === "not_found") return { _tag: "Conflict", digest: null }
    throw failure.code === "unreadable" ? new FilesError({ code: "action_failed" }) : failure
  }
}

async function replaceText(
  path: string,
  { text, baseDigest }: EditedText
): Promise<SaveFileResult> {
  await using file = await openRegularFile(path, constants.O_RDWR)
  const before = await readAtMost(file, LIMIT_BYTES)
  if (!before) throw new FilesError({ code: "action_failed" })
  const after = withMarkOf(before.bytes, Buffer.from(text))
  const digest = createHash("sha256").update(after).digest("hex")
  // Whoever missed the answer saves once more.
  if (before.digest === digest) return { _tag: "Saved", digest }
  if (before.digest !== baseDigest) return { _tag: "Conflict", digest: before.digest }
  try {
    await replaceBytes(file, after)
  } catch (error) {
    // The disk is full, say. For what was there before it has room.
    await replaceBytes(file, before.bytes)
    throw error
  }
  return { _tag: "Saved", digest }
}

/** Editors do not show the mark, and take it off. */
function withMarkOf(before: Buffer, after: Buffer): Buffer {
  const hasMark = (bytes: Buffer) =>
    bytes.subarray(0, BYTE_ORDER_MARK.length).equals(BYTE_ORDER_MARK)
  return hasMark(before) && !hasMark(after) ? Buffer.concat([BYTE_ORDER_MARK, after]) : after
}

/** In place, so that the file keeps its owner, its rights and its other names. */
async function replaceBytes(file: FileHandle, bytes: Buffer): Promise<void> {
  for (let from = 0; from < bytes.length;) {
    const { bytesWritten } = await file.write(bytes, from, bytes.length - from, from)
    from += bytesWritten
  }
  await file.truncate(bytes.length)
}
