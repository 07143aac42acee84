import { Schema } from "effect"
import type { Channels, Session } from "#desktop-shell"
import {
  StorageUploadChannels,
  type DownloadCommand,
  type UploadCommand,
  type UploadProgress
} from "#shared/desktop/storage-transfer/index.ts"
import type { ClientEnv } from "../account/index.ts"
import { PageFiles } from "./PageFiles.ts"
import { putToStorage } from "./putToStorage.ts"
import { readFromStorage } from "./readFromStorage.ts"
import { getPageUploadTarget } from "./storageTargets.ts"

export interface StorageTransferParts {
  readonly channels: Channels
  readonly session: Pick<Session, "fetch">
  readonly readClientEnv: () => Promise<ClientEnv>
}

const readUpload: (command: unknown) => UploadCommand = Schema.decodeUnknownSync(
  Schema.Struct({
    uploadId: Schema.String,
    url: Schema.String,
    headers: Schema.Record(Schema.String, Schema.String),
    byteLength: Schema.Int
  })
)
const readDownload: (command: unknown) => DownloadCommand = Schema.decodeUnknownSync(
  Schema.Struct({ downloadId: Schema.String, url: Schema.String, maxBytes: Schema.Finite })
)

/** Carries files between pages, which reach no other host than their own, and the file storage. */
export function setupStorageTransferIPC({
  channels,
  session,
  readClientEnv
}: StorageTransferParts): void {
  const transfers = new Map<string, AbortController>()
  const files = new PageFiles()
  const cancel = (_event: unknown, id: unknown): void => transfers.get(String(id))?.abort()

  /** The transfer can be cancelled under its id from now on. */
  const carryOut = async <Result>(
    id: string,
    transfer: (signal: AbortSignal) => Promise<Result>
  ): Promise<Result> => {
    const controller = new AbortController()
    transfers.set(id, controller)
    try {
      return await transfer(controller.signal)
    } finally {
      transfers.delete(id)
    }
  }

  channels.handle(StorageUploadChannels.UPLOAD, ({ senderFrame }, command) => {
    const { uploadId, url, headers, byteLength } = readUpload(command)
    return carryOut(uploadId, async (signal) => {
      const env = await readClientEnv().catch(() => null)
      if (!env) return { type: "failed" }
      const target = getPageUploadTarget(url, env)
      if (!target) return { type: "refused" }
      return putToStorage(session, {
        url: target.url.href,
        credentials: target.credentials,
        headers,
        byteLength,
        readPart: (start, end) => files.read(senderFrame, { uploadId, start, end }, signal),
        signal,
        onProgress: (loaded, total) => {
          const progress: UploadProgress = { uploadId, loaded, total }
          senderFrame?.post(StorageUploadChannels.PROGRESS, progress)
        }
      })
    })
  })
  channels.on(StorageUploadChannels.PART, (_event, id, start, bytes) =>
    files.receive(id, start, bytes)
  )
  channels.on(StorageUploadChannels.CANCEL, cancel)
  channels.handle(StorageUploadChannels.DOWNLOAD, ({ senderFrame }, command) => {
    const { downloadId, url, maxBytes } = readDownload(command)
    return carryOut(downloadId, (signal) =>
      readFromStorage(session, {
        url,
        maxBytes,
        readClientEnv,
        signal,
        onPart: (bytes) =>
          senderFrame?.post(StorageUploadChannels.DOWNLOAD_PART, { downloadId, bytes })
      })
    )
  })
  channels.on(StorageUploadChannels.DOWNLOAD_CANCEL, cancel)
}
