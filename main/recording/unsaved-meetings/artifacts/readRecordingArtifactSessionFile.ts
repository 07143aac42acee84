/*
 * Reads a sound file into memory after checking that it is a plain file of the session's folder.
 * The path is compared as text first, then the file is opened, and the remaining checks concern
 * the opened file, so that what is checked is also what is read. Failures to open or read come
 * back as a reason, not as an exception.
 */
import { constants, type Stats } from "node:fs"
import { open, realpath, stat, type FileHandle } from "node:fs/promises"
import { resolve } from "node:path"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { RECORDING_ARTIFACT_MAX_FILE_BYTES } from "./profile.ts"

export type SessionFile =
  | { readonly type: "file"; readonly filePath: string; readonly bytes: Buffer }
  | { readonly type: "rejected"; readonly reason: SessionFileRefusal }

export type SessionFileRefusal =
  | "outside_session_folder"
  | "not_a_file"
  | "linked"
  | "too_large"
  | "unreadable"
  | "missing"

const reject = (reason: SessionFileRefusal): SessionFile => ({ type: "rejected", reason })

/** Reads a file that is to be sent, and nothing that somebody has put in its place. */
export async function readRecordingArtifactSessionFile({
  tempDir,
  filePath,
  maxSizeBytes = RECORDING_ARTIFACT_MAX_FILE_BYTES
}: {
  readonly tempDir: string
  readonly filePath: string
  readonly maxSizeBytes?: number
}): Promise<SessionFile> {
  // This resolves ".." but no links, which have to wait for `findRealPath`.
  if (!isInside(resolve(tempDir), resolve(filePath))) return reject("outside_session_folder")
  let file: FileHandle
  try {
    // A pipe would keep us waiting for whoever writes to it.
    file = await open(filePath, constants.O_RDONLY | (constants.O_NONBLOCK ?? 0))
  } catch (error) {
    const isMissing = (error as NodeJS.ErrnoException).code === "ENOENT"
    return reject(isMissing ? "missing" : "unreadable")
  }
  try {
    const status = await file.stat()
    if (!status.isFile()) return reject("not_a_file")
    // Another hard link means that the same content has a second name, which no comparison of
    // paths would show.
    if (status.nlink > 1) return reject("linked")
    // Has to come before `readAll`, which reserves the whole size at once.
    if (status.size > maxSizeBytes) return reject("too_large")
    const realPath = await findRealPath(tempDir, filePath, status)
    if (realPath === null) return reject("outside_session_folder")
    return { type: "file", filePath: realPath, bytes: await readAll(file, status.size) }
  } catch {
    return reject("unreadable")
  } finally {
    await file.close().catch(() => {})
  }
}

/** Null when the way leads elsewhere, or to another file than the opened one. */
async function findRealPath(
  tempDir: string,
  filePath: string,
  opened: Stats
): Promise<string | null> {
  try {
    const [folder, path] = await Promise.all([realpath(tempDir), realpath(filePath)])
    const { dev, ino } = await stat(path)
    // The path may have been given to another file since it was opened. Device and inode together
    // tell whether it is still the same one.
    return isInside(folder, path) && dev === opened.dev && ino === opened.ino ? path : null
  } catch {
    return null
  }
}

async function readAll(file: FileHandle, size: number): Promise<Buffer> {
  const bytes = Buffer.alloc(size)
  let length = 0
  // One read may bring less than was asked for. If the file has become shorter, a read of 0 bytes
  // ends the loop and only what came is returned; what was added since `stat` is left out.
  while (length < size) {
    const { bytesRead } = await file.read(bytes, length, size - length, length)
    if (bytesRead === 0) break
    length += bytesRead
  }
  return bytes.subarray(0, length)
}

/**
 * The folder itself doesn't count as inside.
 */
const isInside = (folder: string, path: string): boolean =>
  path !== folder && isInsideFolder(folder, path)
