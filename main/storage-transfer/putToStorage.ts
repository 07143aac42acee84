import type { Session } from "#desktop-shell"
import type { UploadRequest, UploadResult } from "#shared/storage-transfer/index.ts"
import { getLogger } from "../telemetry/index.ts"

const logger = getLogger("storage-transfer")

export interface StoragePut extends Required<UploadRequest> {
  readonly signal: AbortSignal
  readonly onProgress?: (loaded: number, total: number) => void
}

const minPartBytes = 64 * 1024
/** Finer than any progress bar shows. */
const maxParts = 100

/** Sends a file to an address that allows it by itself, so without the user's cookies. */
export async function putToStorage(
  session: Pick<Session, "fetch">,
  { url, headers, bytes, signal, onProgress }: StoragePut
): Promise<UploadResult> {
  try {
    const response = await session.fetch(url, {
      method: "PUT",
      // Storage services want to know the length before the file.
      headers: { ...headers, "content-length": String(bytes.length) },
      body: ReadableStream.from(cutIntoParts(bytes, onProgress)),
      duplex: "half",
      credentials: "omit",
      redirect: "manual",
      signal
    })
    await response.body?.cancel()
    return { type: "completed", status: response.status }
  } catch (error) {
    if (signal.aborted) return { type: "canceled" }
    logger.warn("An upload to the storage failed", { error })
    return { type: "failed" }
  }
}

/** Each part is asked for when the one before it is on its way. */
function* cutIntoParts(bytes: Uint8Array, onProgress: StoragePut["onProgress"]) {
  const size = Math.max(minPartBytes, Math.ceil(bytes.length / maxParts))
  for (let start = 0; start < bytes.length; start += size) {
    yield bytes.subarray(start, start + size)
    onProgress?.(Math.min(start + size, bytes.length), bytes.length)
  }
}
