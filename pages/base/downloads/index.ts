export { downloadBlobFile } from "./downloadBlobFile.ts"
export { downloadUrlFile } from "./downloadUrlFile.ts"
export { DownloadNotices } from "./lateDownloadNotices.ts"
export { toFileName } from "./toFileName.ts"
