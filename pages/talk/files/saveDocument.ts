import { downloadBlobFile } from "../../base/downloads/index.ts"
import { captureException } from "../../base/telemetry/index.ts"
import {
  fetchFileBlob,
  FileFetchError,
  isZidoVaBrowserUrl,
  type HostFileReader
} from "../../parts/links/index.ts"

export interface PreviewedDocument {
  readonly name?: string | undefined
  /** Its bytes, when the page has them already. */
  readonly data?: Blob | undefined
}

/** Shows the file somewhere else than in a download. Gives false when it does not. */
export type OpenDocument = (file: {
  readonly url: URL
  readonly name: string
}) => boolean | Promise<boolean>

export interface DocumentSaving {
  readonly file: PreviewedDocument
  readonly url?: string | undefined
  readonly onOpen?: OpenDocument | undefined
  readonly reader: HostFileReader
  /** The workspace's file service, which knows the user by cookies. */
  readonly browserUrl: string | undefined
}

/** Saves a document whole or not at all. "failed" when it could not be read. */
export async function saveDocument({
  file,
  url,
  onOpen,
  reader,
  browserUrl
}: DocumentSaving): Promise<"saved" | "opened" | "nothing" | "failed"> {
  const filename = file.name || "document"
  const save = (blob: Blob) => {
    downloadBlobFile({ blob, filename })
    return "saved" as const
  }
  if (file.data) return save(file.data)
  const address = url ? URL.parse(url, location.href) : null
  if (address && (await onOpen?.({ url: address, name: filename }))) return "opened"
  if (!url) return "nothing"
  try {
    const withCredentials = isZidoVaBrowserUrl(url, browserUrl)
    return save(await fetchFileBlob(reader, url, { withCredentials }))
  } catch (error) {
    const isOffline = error instanceof FileFetchError && error.kind === "network"
    if (!isOffline) captureException(error, { tags: { source: "document-preview" } })
    return "failed"
  }
}
