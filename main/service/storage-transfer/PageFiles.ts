import type { Frame } from "#desktop-shell"
import { StorageUploadChannels, type UploadPart } from "#shared/desktop/storage-transfer/index.ts"

/** How often to look whether the page that is to send a part is still there. */
const lookIntervalMs = 1000

/** Files that pages hold and send part by part. */
export class PageFiles {
  /** By upload and place, who waits for a part. */
  readonly #waiting = new Map<string, (bytes: unknown) => void>()

  /** Asks the page for a part. Rejects when the upload is called off or the page goes. */
  async read(page: Frame | null, part: UploadPart, signal: AbortSignal): Promise<Uint8Array> {
    const { uploadId, start, end } = part
    const { promise, resolve, reject } = Promise.withResolvers<unknown>()
    const callOff = (): void => reject(signal.reason)
    const look = (): void => {
      if (!page || page.isDestroyed()) reject(new Error("The page of the file has gone"))
    }
    const timer = setInterval(look, lookIntervalMs)
    signal.addEventListener("abort", callOff)
    const key = keyOf(uploadId, start)
    this.#waiting.set(key, resolve)
    try {
      signal.throwIfAborted()
      page?.post(StorageUploadChannels.PART_WANTED, part)
      const bytes = await promise
      if (bytes instanceof Uint8Array && bytes.length === end - start) return bytes
      throw new TypeError("The page sent something else than the part")
    } finally {
      this.#waiting.delete(key)
      signal.removeEventListener("abort", callOff)
      clearInterval(timer)
    }
  }

  receive(uploadId: unknown, start: unknown, bytes: unknown): void {
    this.#waiting.get(keyOf(uploadId, start))?.(bytes)
  }
}

const keyOf = (uploadId: unknown, start: unknown): string => `${String(uploadId)} ${String(start)}`
