import type { Session } from "#desktop-shell"
import type { UploadResult } from "#shared/desktop/storage-transfer/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { partBytes } from "./partBytes.ts"

const logger = getLogger("storage-transfer")

export interface StoragePut {
  readonly url: string
  /** Most addresses allow the upload by themselves, and get no cookies. */
  readonly credentials?: "include" | "omit"
  readonly headers: Readonly<Record<string, string>>
  readonly byteLength: number
  /** Asked for the parts one after the other, as fast as they go on their way. */
  readonly readPart: (start: number, end: number) => Promise<Uint8Array>
  readonly signal: AbortSignal
  readonly onProgress?: (loaded: number, total: number) => void
}

/** So many are on their way from the page while one goes on to the storage. */
const partsAhead = 4

/** Sends a file to where it may go. */
export async function putToStorage(
  session: Pick<Session, "fetch">,
  put: StoragePut
): Promise<UploadResult> {
  const { url, credentials = "omit", headers, byteLength, signal } = put
  try {
    const response = await session.fetch(url, {
      method: "PUT",
      // Storage services want to know the length before the file.
      headers: { ...headers, "content-length": String(byteLength) },
      body: ReadableStream.from(readParts(put)),
      duplex: "half",
      credentials,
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

async function* readParts({ byteLength, readPart, onProgress }: StoragePut) {
  const asked: Promise<Uint8Array>[] = []
  let askedEnd = 0
  const ask = (): void => {
    if (askedEnd === byteLength) return
    const start = askedEnd
    askedEnd = Math.min(start + partBytes, byteLength)
    const part = readPart(start, askedEnd)
    // It may fail before its turn, which may then never come.
    part.catch(() => {})
    asked.push(part)
  }
  for (let ahead = 0; ahead < partsAhead; ahead++) ask()

  let loaded = 0
  let toldPercent = 0
  for (let part = asked.shift(); part; part = asked.shift()) {
    const bytes = await part
    ask()
    yield bytes
    loaded += bytes.length
    // No progress bar shows more.
    const percent = Math.floor((100 * loaded) / byteLength)
    if (percent > toldPercent) onProgress?.(loaded, byteLength)
    toldPercent = percent
  }
}
