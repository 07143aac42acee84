/** Named channels for files that the main process carries between pages and the file storage. */
export const StorageUploadChannels = {
  /** Request: an `UploadCommand`, answered with an `UploadResult`. */
  UPLOAD: "storage:upload",
  /** Event: an `UploadPart` that the page is to send next. */
  PART_WANTED: "storage:upload-part-wanted",
  /** One way: the id of an upload, where a part of its file starts, and the part's bytes. */
  PART: "storage:upload-part",
  /** Event: an `UploadProgress`. */
  PROGRESS: "storage:upload-progress",
  /** One way: the id of an upload. */
  CANCEL: "storage:cancel-upload",
  /** Request: a `DownloadCommand`, answered with a `DownloadAnswer` once all parts have gone. */
  DOWNLOAD: "storage:download",
  /** Event: a `DownloadPart`. */
  DOWNLOAD_PART: "storage:download-part",
  /** One way: the id of a download. */
  DOWNLOAD_CANCEL: "storage:cancel-download"
} as const
