/** Named channels for files that the main process carries between pages and the file storage. */
export const StorageUploadChannels = {
  /** Request: an `UploadCommand`, answered with an `UploadResult`. */
  UPLOAD: "storage:upload",
  /** Event: an `UploadProgress`. */
  PROGRESS: "storage:upload-progress",
  /** One way: the id of an upload. */
  CANCEL: "storage:cancel-upload",
  /** Request: a `DownloadCommand`, answered with a `DownloadResult`. */
  DOWNLOAD: "storage:download",
  /** One way: the id of a download. */
  DOWNLOAD_CANCEL: "storage:cancel-download"
} as const
