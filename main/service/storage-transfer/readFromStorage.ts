/*
 * Downloads a file from the storage and hands it on in parts while it arrives. Each address, the
 * first and every redirect's, must pass getStorageDownloadTarget before it is requested. Parts may
 * already have reached onPart when the answer is "too_large", "canceled" or "network_error", so
 * only "completed" means that the caller has the whole file.
 */
import type { Session } from "#desktop-shell"
import type { DownloadAnswer } from "#shared/desktop/storage-transfer/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { orAborted } from "../../base/waits/index.ts"
import type { ClientEnv } from "../account/index.ts"
import { partBytes } from "./partBytes.ts"
import { getStorageDownloadTarget } from "./storageTargets.ts"

const logger = getLogger("storage-transfer")

export interface StorageRead {
  readonly url: string
  readonly maxBytes: number
  readonly readClientEnv: () => Promise<ClientEnv>
  readonly signal: AbortSignal
  /** Gets the file's bytes in their order. */
  readonly onPart: (bytes: Uint8Array) => void
}

/**
 * Allows six requests in all; a redirect in answer to the sixth ends as "http_error" with its
 * status.
 */
const maxRedirects = 5

/** Reads a file that the storage gives out; a larger one is left after `maxBytes`. */
export async function readFromStorage(
  session: Pick<Session, "fetch">,
  read: StorageRead
): Promise<DownloadAnswer> {
  try {
    // The await keeps a rejection inside this try; without it the caller would get the error
    // instead of an answer.
    return await follow(session, read, await orAborted(read.readClientEnv(), read.signal))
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
): Promise<DownloadAnswer> {
  const { url, signal } = read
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
    // A location may be relative: "/b" is resolved against the address just asked. The next call
    // checks the result anew.
    const next = { ...read, url: new URL(location, target.url).href }
    return follow(session, next, env, redirectsLeft - 1)
  }
  if (!response.ok) {
    await body?.cancel()
    return { type: "http_error", status }
  }
  if (!(await passOn(body, read))) return { type: "too_large" }
  const contentType = headers.get("content-type")
  return { type: "completed", ...(contentType && { contentType }) }
}

/** False when there are more than `maxBytes`. */
async function passOn(body: Response["body"], { maxBytes, onPart }: StorageRead): Promise<boolean> {
  // Small pieces are gathered so that onPart is not called for each. Pieces are not split, so a
  // part can exceed partBytes: 200 KiB held and 100 KiB arriving go out as one of 300 KiB.
  let unsent: Uint8Array[] = []
  let unsentLength = 0
  let length = 0
  const send = (): void => {
    if (unsentLength > 0) onPart(Buffer.concat(unsent))
    unsent = []
    unsentLength = 0
  }
  for await (const piece of body ?? []) {
    // Counted before the piece is kept, so nothing beyond maxBytes is passed on; a file of exactly
    // maxBytes still completes.
    length += piece.length
    // Leaving the loop ends the transfer.
    if (length > maxBytes) return false
    unsent.push(piece)
    unsentLength += piece.length
    if (unsentLength >= partBytes) send()
  }
  // The rest is usually smaller than a part. An empty file gets no call at all.
  send()
  return true
}
