import { constants } from "node:fs"
import { mkdir, open } from "node:fs/promises"
import { dirname } from "node:path"
import type { SessionFile } from "./readRecordingArtifactSessionFile.ts"

const RETRY_MS = 5000

interface End {
  readonly start: number
  readonly bytes: Uint8Array
}

/** The ends of sound files that a full disk didn't take. The service gets them all the same, and the disk once it has room. */
export class UnwrittenSound {
  readonly #ends = new Map<string, End>()
  readonly #isNeeded: (filePath: string) => boolean
  #timer: NodeJS.Timeout | undefined

  /** `isNeeded` tells whether a file still belongs to a meeting that isn't saved. */
  constructor(isNeeded: (filePath: string) => boolean) {
    this.#isNeeded = isNeeded
  }

  /** The file is `sizeBytes` long with its end. */
  keep(filePath: string, sizeBytes: number, bytes: Uint8Array): void {
    this.#ends.set(filePath, { start: sizeBytes - bytes.length, bytes })
    this.#timer ??= setInterval(() => void this.#writeAll(), RETRY_MS)
  }

  async complete(
    filePath: string,
    read: (filePath: string) => Promise<SessionFile>
  ): Promise<SessionFile> {
    // It may get into the file meanwhile.
    const end = this.#ends.get(filePath)
    if (end?.start === 0) return { type: "file", filePath, bytes: Buffer.from(end.bytes) }
    const file = await read(filePath)
    if (!end || file.type === "rejected") return file
    return { ...file, bytes: Buffer.concat([file.bytes.subarray(0, end.start), end.bytes]) }
  }

  stop(): void {
    clearInterval(this.#timer)
    this.#timer = undefined
  }

  async #writeAll(): Promise<void> {
    for (const [filePath, end] of this.#ends) {
      if (!this.#isNeeded(filePath) || (await tryWrite(filePath, end))) this.#ends.delete(filePath)
    }
    if (this.#ends.size === 0) this.stop()
  }
}

async function tryWrite(filePath: string, { start, bytes }: End): Promise<boolean> {
  try {
    await mkdir(dirname(filePath), { recursive: true, mode: 0o700 })
    const file = await open(filePath, constants.O_WRONLY | constants.O_CREAT, 0o600)
    try {
      for (let sent = 0; sent < bytes.length;) {
        const { bytesWritten } = await file.write(bytes, sent, bytes.length - sent, start + sent)
        sent += bytesWritten
      }
      await file.sync()
    } finally {
      await file.close()
    }
    return true
  } catch {
    return false
  }
}
