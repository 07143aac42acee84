import type { ToFilesLayer } from "#shared/desktop/files-layer/messages.ts"
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { ToolCallCancelledError, ToolRefusalError } from "../calls/toolErrors.ts"
import type { FolderFile } from "../text/FolderFiles.ts"

type UploadOutcome = ToFilesLayer<"uploaded">["outcome"]

/** The way to the place that the service has named for a call's file. */
export interface ServiceUpload {
  readonly maxBytes: number
  readonly send: (bytes: Uint8Array) => Promise<UploadOutcome>
}

/** The service reads the file and answers in place of this record. */
export interface SentRecord {
  readonly path: string
  readonly file_size_bytes: number
  readonly was_sent: true
}

/** For files without text of their own, such as scans: the service can read in them. */
export async function sendFileToService(
  { fileSystem, filePath }: FolderFile,
  { maxBytes, send }: ServiceUpload
): Promise<SentRecord> {
  const { size } = await fileSystem.stat(filePath)
  if (size > maxBytes) {
    throw new ToolRefusalError(
      `${filePath} is too large to be read (${formatByteSize(size)}, and at most ${formatByteSize(maxBytes)} can be).`
    )
  }
  const bytes = await fileSystem.readFileBuffer(filePath)
  const outcome = await send(bytes)
  if (outcome === "canceled") throw new ToolCallCancelledError()
  if (outcome !== "completed") {
    throw new ToolRefusalError(`${filePath} was not read: ${REASONS[outcome]}`)
  }
  return { path: filePath, file_size_bytes: bytes.length, was_sent: true }
}

const REASONS = {
  refused: "it would have to be sent to an address that this computer sends nothing to.",
  failed: "sending it failed. Try again."
} as const
