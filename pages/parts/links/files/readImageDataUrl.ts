/*
 * Reads a picture through the main process and turns it into a data URL. `readThroughHost` fetches
 * the bytes, `dataUrlOf` encodes them, and a failure is reported to telemetry unless the
 * connection was lost.
 */
import { captureException } from "../../../base/telemetry/index.ts"
import { isNetworkError } from "../../../service/query/index.ts"
import { readThroughHost, type HostFileReader } from "./fetchFileBlob.ts"
import { FileFetchError } from "./FileFetchError.ts"

/**
 * 20 MiB, far below the limit for downloads, as the whole picture ends up in one string.
 */
const MAX_IMAGE_BYTES = 20 * 1024 * 1024

/** Null when the main process does not read from this address. */
export async function readImageDataUrl(
  reader: NonNullable<HostFileReader>,
  url: string
): Promise<string | null> {
  try {
    const blob = await readThroughHost(reader, url, MAX_IMAGE_BYTES)
    return blob && (await dataUrlOf(blob))
  } catch (error) {
    // A lost connection is left out of the reports, but the caller still gets the error in both
    // cases.
    if (!isLostConnection(error)) captureException(error, { tags: { source: "image" } })
    throw error
  }
}

export function dataUrlOf(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener("load", () => {
      // The type of `result` also allows an `ArrayBuffer` and null, so the check narrows it to a
      // string.
      if (typeof reader.result === "string") resolve(reader.result)
      else reject(new Error("FileReader returned no data URL"))
    })
    reader.addEventListener("error", () =>
      reject(new Error("Could not read the image", { cause: reader.error }))
    )
    reader.readAsDataURL(blob)
  })
}

export function isLostConnection(error: unknown): boolean {
  return error instanceof FileFetchError ? error.kind === "network" : isNetworkError(error)
}
