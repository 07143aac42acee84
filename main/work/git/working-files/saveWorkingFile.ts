import { Effect } from "effect"
import { constants } from "node:fs"
import { realpath, type FileHandle } from "node:fs/promises"
import { basename, dirname, join } from "node:path"
import { GitError, type SaveFileResult } from "#shared/desktop/modules/index.ts"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { digestOf } from "./digestOf.ts"
import { openRegularFile, readAtMost } from "./readWorkingFile.ts"
import { toWriteError } from "./toWriteError.ts"
import { withFileLock } from "./withFileLock.ts"

export interface WorkingText {
  /** From the repository's root, with "/" between the names. */
  readonly path: string
  readonly text: string
  /** Of the content that was edited. */
  readonly baseDigest: string
}

/** What grew larger than this is no longer what somebody edited here. */
const MAX_BYTES = 64 * 1024 * 1024
const BYTE_ORDER_MARK = "\uFEFF"

/** Writes a file of the working copy, if it is still the one that was edited. */
export const saveWorkingFile = Effect.fnUntraced(function* (root: string, edited: WorkingText) {
  const { path } = edited
  const folder = isWorkingPath(path)
    ? yield* attempt(() => realpath(dirname(join(root, path))))
    : null
  // A link can lead anywhere.
  if (folder === null || !isInsideFolder(root, folder)) {
    return yield* new GitError({ code: "invalid_path" })
  }
  const file = join(folder, basename(path))
  return yield* withFileLock(
    file,
    attempt(() => replaceText(file, edited))
  )
})

const attempt = <Value>(work: () => Promise<Value>) =>
  Effect.mapError(Effect.tryPromise(work), ({ cause }) => toWriteError(cause))

/** Git's own folder is no working file: what lies there can be a program that git starts. */
const isWorkingPath = (path: string): boolean =>
  !path.includes("\0") &&
  path.split(process.platform === "win32" ? /[\\/:]/ : "/").every(
    // Some file systems take the last ones for ".git" too.
    (name) => !["", ".", ".."].includes(name) && !/^(?:\.git|git~1)[ .]*$/i.test(name)
  )

async function replaceText(
  path: string,
  { text, baseDigest }: WorkingText
): Promise<SaveFileResult> {
  const file = await openRegularFile(path, constants.O_RDWR)
  try {
    const before = await readAtMost(file, MAX_BYTES)
    if (!before) return { _tag: "Conflict", digest: "" }
    const after = withMarkOf(before, text)
    const [last, digest] = [digestOf(before), digestOf(after)]
    // Whoever missed the answer saves once more.
    if (last === digest) return { _tag: "Saved", digest }
    if (last !== baseDigest) return { _tag: "Conflict", digest: last }
    try {
      await replaceBytes(file, after)
    } catch (error) {
      // The disk is full, say. For what was there before it has room.
      await replaceBytes(file, before)
      throw error
    }
    return { _tag: "Saved", digest }
  } finally {
    await file.close()
  }
}

/** Editors do not show the mark, and take it off. */
function withMarkOf(before: Buffer, text: string): Buffer {
  const hadMark = before.toString("utf8", 0, 3) === BYTE_ORDER_MARK
  return Buffer.from(hadMark && !text.startsWith(BYTE_ORDER_MARK) ? BYTE_ORDER_MARK + text : text)
}

/** In place, so that the file keeps its owner, its rights and its other names. */
async function replaceBytes(file: FileHandle, bytes: Buffer): Promise<void> {
  for (let from = 0; from < bytes.length;) {
    const { bytesWritten } = await file.write(bytes, from, bytes.length - from, from)
    from += bytesWritten
  }
  await file.truncate(bytes.length)
}
