import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import { FileFetchError } from "./FileFetchError.ts"

const MAX_STORAGE_DOWNLOAD_BYTES = 512 * 1024 * 1024

/** Reads files through the main process. A plain browser has none. */
export type HostFileReader = Pick<DesktopAPI, "downloadFromStorage"> | null | undefined

/** The bytes of a file at any address that the user may read. Throws a `FileFetchError`. */
export async function fetchFileBlob(
  reader: HostFileReader,
  url: string,
  { withCredentials = false }: { readonly withCredentials?: boolean } = {}
): Promise<Blob> {
  const isElsewhere = URL.parse(url, location.href)?.origin !== location.origin
  const isReadByHost = Boolean(reader) && isElsewhere
  if (reader && isReadByHost) {
    const blob = await readThroughHost(reader, url, MAX_STORAGE_DOWNLOAD_BYTES)
    if (blob) return blob
  }
  const kind = isReadByHost ? "refused" : "network"
  const failed = (cause: unknown): never => {
    throw new FileFetchError(kind, { cause })
  }
  const response = await fetch(url, withCredentials ? { credentials: "include" } : {}).catch(failed)
  if (!response.ok) {
    void response.body?.cancel()
    throw new FileFetchError("http", { status: response.status })
  }
  return response.blob().catch(failed)
}

/** Null when the main process does not read from this address. */
export async function readThroughHost(
  reader: NonNullable<HostFileReader>,
  url: string,
  maxBytes: number
): Promise<Blob | null> {
  const result = await reader.downloadFromStorage(url, maxBytes).result
  if (result.type === "completed") {
    return new Blob([result.bytes], { type: result.contentType ?? "" })
  }
  if (result.type === "refused") return null
  if (result.type === "http_error") throw new FileFetchError("http", { status: result.status })
  throw new FileFetchError(result.type === "too_large" ? "too_large" : "network")
}
