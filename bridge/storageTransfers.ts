import {
  StorageUploadChannels,
  type DownloadCommand,
  type DownloadResult,
  type UploadCommand,
  type UploadProgress,
  type UploadResult
} from "#shared/storage-transfer/index.ts"
import type { DesktopAPI } from "#shared/desktop-api/index.ts"

/** Sends a file to the storage through the main process. */
export const uploadToStorage: DesktopAPI["uploadToStorage"] = (
  { url, headers = {}, bytes },
  onProgress
) => {
  const uploadId = crypto.randomUUID()
  const stop = desktopShell.on(StorageUploadChannels.PROGRESS, ({ data }) => {
    const progress = data as UploadProgress
    if (progress.uploadId === uploadId) onProgress(progress.loaded, progress.total)
  })
  const command: UploadCommand = { uploadId, url, headers, bytes }
  return {
    result: (
      desktopShell.invoke(StorageUploadChannels.UPLOAD, command) as Promise<UploadResult>
    ).finally(stop),
    cancel: () => desktopShell.send(StorageUploadChannels.CANCEL, uploadId)
  }
}

/** Reads a file from the storage through the main process. */
export const downloadFromStorage: DesktopAPI["downloadFromStorage"] = (url, maxBytes) => {
  const downloadId = crypto.randomUUID()
  const command: DownloadCommand = { downloadId, url, maxBytes }
  return {
    result: desktopShell.invoke(StorageUploadChannels.DOWNLOAD, command) as Promise<DownloadResult>,
    cancel: () => desktopShell.send(StorageUploadChannels.DOWNLOAD_CANCEL, downloadId)
  }
}
