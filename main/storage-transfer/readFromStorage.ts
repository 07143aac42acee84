import type { Session } from "#desktop-shell"
import type { DownloadResult } from "#shared/storage-transfer/index.ts"
import type { ClientEnv } from "../account/index.ts"
import { getLogger } from "../telemetry/index.ts"
import { getStorageDownloadTarget } from "./storageTargets.ts"

const logger = getLogger("storage-transfer")

export interface StorageRead {
  readonly url: string
  readonly maxBytes: number
  readonly readClientEnv: () => Promise<ClientEnv>
  readonly signal: AbortSignal
}

const maxRedirects = 5

/** Reads a file that the storage gives out; a larger one is left after `maxBytes`. */
export async function readFromStorage(
  session: Pick<Session, "fetch">,
  read: StorageRead
): Promise<DownloadResult> {
  try {
    return await follow(session, read, await read.readClientEnv())
  } catch (error) {
    if (read.signal.aborted) return { type: "canceled" }
    logger.warn("A download from the storage failed", { error })
    return { type: "network_error" }
  }
}

async function follow(
  session: Pick<Session, "fetch">,
  read: StorageRead,
  env: ClientEnv,
  redirectsLeft = maxRedirects
): Promise<DownloadResult> {
  const { url, maxBytes, signal } = read
  const target = getStorageDownloadTarget(url, env)
  if (!target) return { type: "refused" }
  // Followed by hand: the storage may send us on, but only to where we may read as well.
  const response = await session.fetch(target.url.href, {
    credentials: target.credentials,
    redirect: "manual",
    signal
  })
  const { status, headers, body } = response
  const location = headers.get("location")
  if (status >= 300 && status < 400 && location && redirectsLeft > 0) {
    await body?.cancel()
    const next = { ...read, url: new URL(location, target.url).href }
    return follow(session, next, env, redirectsLeft - 1)
  }
  if (!response.ok) {
    await body?.cancel()
    return { type: "http_error", status }
  }
  const bytes = await readBytes(body, maxBytes)
  if (!bytes) return { type: "too_large" }
  const contentType = headers.get("content-type")
  return { type: "completed", bytes, ...(contentType && { contentType }) }
}

/** Null when there are more. */
async function readBytes(
  body: Response["body"],
  maxBytes: number
): Promise<Uint8Array<ArrayBuffer> | null> {
  const parts: Uint8Array[] = []
  let length = 0
  for await (const part of body ?? []) {
    length += part.length
    // Leaving the loop ends the transfer.
    if (length > maxBytes) return null
    parts.push(part)
  }
  return new Uint8Array(Buffer.concat(parts))
}
