/*
 * Carries files between a page and the storage as messages over `desktopShell`. In an upload the
 * other side asks for ranges of bytes and gets each as it asks; in a download the parts arrive
 * unasked and are joined at the end. All transfers share the same channels, so each has a random
 * id, and listeners pass over messages with another one. Listeners are set before the command goes
 * out, so that no early message is missed, and removed when it settles, whether it succeeds or
 * fails.
 */
import type { DesktopAPI } from "#shared/desktop/desktop-api/index.ts"
import {
  StorageUploadChannels,
  type DownloadAnswer,
  type DownloadCommand,
  type DownloadPart,
  type DownloadResult,
  type UploadCommand,
  type UploadPart,
  type UploadProgress,
  type UploadResult
} from "#shared/desktop/storage-transfer/index.ts"

/** Sends a file to the storage through the main process. */
export const uploadToStorage: DesktopAPI["uploadToStorage"] = (
  { url, headers = {}, bytes },
  onProgress
) => {
  const uploadId = crypto.randomUUID()
  const stops = [
    desktopShell.on(StorageUploadChannels.PART_WANTED, ({ data }) => {
      const part = data as UploadPart
      if (part.uploadId !== uploadId) return
      // A copy: of a view, the whole file would be sent.
      const copy = bytes.slice(part.start, part.end)
      desktopShell.send(StorageUploadChannels.PART, uploadId, part.start, copy)
    }),
    desktopShell.on(StorageUploadChannels.PROGRESS, ({ data }) => {
      const progress = data as UploadProgress
      if (progress.uploadId === uploadId) onProgress(progress.loaded, progress.total)
    })
  ]
  const command: UploadCommand = { uploadId, url, headers, byteLength: bytes.length }
  return {
    result: (
      desktopShell.invoke(StorageUploadChannels.UPLOAD, command) as Promise<UploadResult>
    ).finally(() => {
      for (const stop of stops) stop()
    }),
    // Only sends the wish to stop: `result` settles, and the listeners go, when the command itself
    // is answered.
    cancel: () => desktopShell.send(StorageUploadChannels.CANCEL, uploadId)
  }
}

/** Reads a file from the storage through the main process. */
export const downloadFromStorage: DesktopAPI["downloadFromStorage"] = (url, maxBytes) => {
  const downloadId = crypto.randomUUID()
  const command: DownloadCommand = { downloadId, url, maxBytes }
  return {
    result: receiveFile(command),
    cancel: () => desktopShell.send(StorageUploadChannels.DOWNLOAD_CANCEL, downloadId)
  }
}

async function receiveFile(command: DownloadCommand): Promise<DownloadResult> {
  const parts: DownloadPart[] = []
  // Parts are kept in the order they arrive; nothing sorts them later.
  const stop = desktopShell.on(StorageUploadChannels.DOWNLOAD_PART, ({ data }) => {
    const part = data as DownloadPart
    if (part.downloadId === command.downloadId) parts.push(part)
  })
  try {
    const answer = (await desktopShell.invoke(
      StorageUploadChannels.DOWNLOAD,
      command
    )) as DownloadAnswer
    // Parts that came before any other answer are dropped.
    return answer.type === "completed" ? { ...answer, bytes: joinParts(parts) } : answer
  } finally {
    stop()
  }
}

function joinParts(parts: readonly DownloadPart[]): Uint8Array<ArrayBuffer> {
  // The full size is needed first, as a typed array cannot grow. Parts of 3 and 2 bytes give 5
  // bytes, with the second part set at 3; no parts give an empty array.
  const joined = new Uint8Array(parts.reduce((sum, { bytes }) => sum + bytes.length, 0))
  let end = 0
  for (const { bytes } of parts) {
    joined.set(bytes, end)
    end += bytes.length
  }
  return joined
}
