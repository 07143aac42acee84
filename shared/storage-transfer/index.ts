export { StorageUploadChannels } from "./channels.ts"
export type {
  DownloadCommand,
  DownloadResult,
  Transfer,
  UploadCommand,
  UploadProgress,
  UploadRequest,
  UploadResult
} from "./transfers.ts"
