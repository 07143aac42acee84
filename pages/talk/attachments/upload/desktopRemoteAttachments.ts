/*
 * Offers two ways to read a stored file over one desktop call. `read` takes the caller's limit and
 * gives an excess back as a value, while `download` has a fixed limit and throws beyond it. Both
 * go through one helper, which ties the abort signal to the transfer's own cancel function.
 */
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import type { DownloadResult } from "#shared/desktop/storage-transfer/index.ts"
import { abortError } from "../../../service/storage-transfer/index.ts"

/**
 * 536,870,912 bytes.
 */
const MAX_STORAGE_DOWNLOAD_BYTES = 512 * 1024 * 1024

export type RemoteAttachment =
  | { readonly _tag: "TooLarge"; readonly limitBytes: number }
  | { readonly _tag: "Bytes"; readonly bytes: Uint8Array<ArrayBuffer> }

export interface RemoteAttachments {
  readonly read: (url: URL, limitBytes: number, signal: AbortSignal) => Promise<RemoteAttachment>
  readonly download: (url: URL, signal: AbortSignal) => Promise<Blob>
}

/** Reads stored files through the main process. */
export function desktopRemoteAttachments(
  files: Pick<DesktopAPI, "downloadFromStorage">
): RemoteAttachments {
  return {
    async read(url, limitBytes, signal) {
      const result = await readInMain(files, url, limitBytes, signal)
      return result.type === "too_large"
        ? { _tag: "TooLarge", limitBytes }
        : { _tag: "Bytes", bytes: result.bytes }
    },
    async download(url, signal) {
      const result = await readInMain(files, url, MAX_STORAGE_DOWNLOAD_BYTES, signal)
      if (result.type === "too_large") throw new Error("The stored file is too large to download")
      const { bytes, contentType = "" } = result
      return new Blob([bytes], { type: contentType })
    }
  }
}

type ReadResult = Extract<DownloadResult, { type: "completed" | "too_large" }>

async function readInMain(
  { downloadFromStorage }: Pick<DesktopAPI, "downloadFromStorage">,
  url: URL,
  maxBytes: number,
  signal: AbortSignal
): Promise<ReadResult> {
  // A signal that is already aborted fires no further event, so the listener below would never
  // cancel this read.
  if (signal.aborted) throw abortError()
  const { result, cancel } = downloadFromStorage(url.href, maxBytes)
  signal.addEventListener("abort", cancel)
  try {
    const outcome = await result
    if (outcome.type === "completed" || outcome.type === "too_large") return outcome
    // Cancelling arrives as an outcome, not as a rejection. It becomes the same error as an abort
    // before the start.
    if (outcome.type === "canceled") throw abortError()
    throw new Error(`A stored file could not be read: ${outcome.type}`)
  } finally {
    // The signal may live longer than this read and would otherwise keep holding `cancel`.
    signal.removeEventListener("abort", cancel)
  }
}
