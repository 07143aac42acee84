export { StorageUploadChannels } from "./channels.ts"
export type {
  DownloadAnswer,
  DownloadCommand,
  DownloadPart,
  DownloadResult,
  Transfer,
  UploadCommand,
  UploadPart,
  UploadProgress,
  UploadRequest,
  UploadResult
} from "./transfers.ts"
