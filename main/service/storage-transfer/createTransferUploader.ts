/*
 * Uploads bytes held in memory to a signed address, after checking that address against the
 * prefixes the service names. The steps run in order, and the first that fails decides the
 * outcome, so nothing is sent to a refused address.
 */
import type { Session } from "#desktop-shell"
import { orAborted } from "../../base/waits/index.ts"
import type { ClientEnv } from "../account/index.ts"
import { putToStorage } from "./putToStorage.ts"
import { getStorageUploadTarget } from "./storageTargets.ts"

export type TransferOutcome = "completed" | "canceled" | "failed" | "refused"

export interface Transfer {
  /** Signed: it allows the upload by itself. */
  readonly url: string
  readonly headers: Readonly<Record<string, string>>
  readonly bytes: Uint8Array
  readonly signal: AbortSignal
}

/** Sends files that the assistant's tools give out. It never fails: whatever happens is an outcome. */
export function createTransferUploader({
  session,
  readClientEnv
}: {
  readonly session: Pick<Session, "fetch">
  readonly readClientEnv: () => Promise<ClientEnv>
}): (transfer: Transfer) => Promise<TransferOutcome> {
  return async ({ url, headers, bytes, signal }) => {
    // A failed read and an abort both end as null here; the signal then tells them apart.
    const env = await orAborted(readClientEnv(), signal).catch(() => null)
    if (env === null) return signal.aborted ? "canceled" : "failed"
    const target = getStorageUploadTarget(url, env.FILE_UPLOAD_URL_PREFIXES)
    if (target === null) return "refused"
    const result = await putToStorage(session, {
      url: target.href,
      headers,
      byteLength: bytes.length,
      // A view on the same memory, not a copy: the bytes must stay unchanged until the upload has
      // ended.
      readPart: async (start, end) => bytes.subarray(start, end),
      signal
    })
    if (result.type !== "completed") return result.type
    // A completed put only means that the storage answered. A 403 ends as "failed", and so does a
    // 302, as redirects are not followed.
    return result.status >= 200 && result.status < 300 ? "completed" : "failed"
  }
}
