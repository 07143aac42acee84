import { constants } from "node:fs"
import { access, lstat, open, readlink, type FileHandle } from "node:fs/promises"
import type { WorkingSide } from "../changes/ChangedPath.ts"

export interface WorkingFile {
  readonly mode: string
  readonly bytes: Buffer
  readonly isWritable: boolean
}

const LINK_MODE = "120000"

/** Null for a file that is too large. Never waits for a pipe, and never follows a link. */
export async function readWorkingFile(
  path: string | Buffer,
  side: WorkingSide,
  maxBytes: number
): Promise<WorkingFile | null> {
  const mode = side.mode ?? (await readMode(path))
  if (mode === LINK_MODE) {
    return { mode, bytes: await readlink(path, { encoding: "buffer" }), isWritable: false }
  }
  const file = await openRegularFile(path, constants.O_RDONLY)
  try {
    const bytes = await readAtMost(file, maxBytes)
    return bytes && { mode, bytes, isWritable: await canWrite(path) }
  } finally {
    await file.close()
  }
}

/** Fails with a system's code for everything that is no file. */
export async function openRegularFile(path: string | Buffer, access: number): Promise<FileHandle> {
  // On Windows both are undefined, which counts as 0.
  const file = await open(path, access | constants.O_NOFOLLOW | constants.O_NONBLOCK)
  if ((await file.stat()).isFile()) return file
  await file.close()
  throw Object.assign(new Error("This is no file"), { code: "EINVAL" })
}

/** What it holds now: a file can grow while it is read. */
export async function readAtMost(file: FileHandle, maxBytes: number): Promise<Buffer | null> {
  const { size } = await file.stat()
  if (size > maxBytes) return null
  const bytes = Buffer.alloc(size)
  let length = 0
  while (length < size) {
    const { bytesRead } = await file.read(bytes, length, size - length, length)
    if (bytesRead === 0) break
    length += bytesRead
  }
  return bytes.subarray(0, length)
}

async function readMode(path: string | Buffer): Promise<string> {
  const stats = await lstat(path)
  if (stats.isSymbolicLink()) return LINK_MODE
  return stats.mode & constants.S_IXUSR ? "100755" : "100644"
}

const canWrite = (path: string | Buffer): Promise<boolean> =>
  access(path, constants.W_OK).then(
    () => true,
    () => false
  )
