import { createHash } from "node:crypto"
import { constants } from "node:fs"
import { open, type FileHandle } from "node:fs/promises"

export interface Content {
  readonly bytes: Buffer
  /** Tells one content from another. */
  readonly digest: string
}

/** The process does something else in between. */
const STEP_BYTES = 1024 * 1024

/**
 * Waits for no pipe, and follows no link that has just taken the file's place. All that is no file fails as a
 * folder does.
 */
export async function openRegularFile(path: string | Buffer, access: number): Promise<FileHandle> {
  // Windows has neither, and then they change nothing.
  const file = await open(path, access | constants.O_NOFOLLOW | constants.O_NONBLOCK)
  if ((await file.stat()).isFile()) return file
  await file.close()
  throw Object.assign(new Error("This is no file"), { code: "EISDIR" })
}

/** Null for more than the limit, also when a file grows to that while it is read. */
export async function readAtMost(file: FileHandle, limitBytes: number): Promise<Content | null> {
  if ((await file.stat()).size > limitBytes) return null
  const content = await readStart(file, limitBytes + 1)
  return content.bytes.length > limitBytes ? null : content
}

/** As much as there is, up to that length. */
export async function readStart(file: FileHandle, lengthBytes: number): Promise<Content> {
  const hash = createHash("sha256")
  const steps: Buffer[] = []
  for (let length = 0; length < lengthBytes;) {
    const step = Buffer.allocUnsafe(Math.min(STEP_BYTES, lengthBytes - length))
    const { bytesRead } = await file.read(step, 0, step.length, length)
    if (bytesRead === 0) break
    const read = step.subarray(0, bytesRead)
    steps.push(read)
    hash.update(read)
    length += bytesRead
  }
  return { bytes: Buffer.concat(steps), digest: hash.digest("hex") }
}
