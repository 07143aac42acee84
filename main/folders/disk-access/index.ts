export {
  type DiskFolder,
  type FileMetadata,
  type NativeFileCopy,
  openDiskFolder
} from "./DiskFolder.ts"
export { copyBytes } from "./changes/copyBytes.ts"
export { codedError, diskError, isMissing, readErrorCode, renameErrorPath } from "./diskErrors.ts"
export {
  type HandleStat,
  isAsSeen,
  kindOf,
  OWNER_WRITE_BIT,
  PERMISSION_BITS,
  toHandleStat,
  toSeenEntry
} from "./HandleStat.ts"
export { inBatches } from "./inBatches.ts"
export { createLocalMountFs, type LocalMountFs } from "./local-mount/createLocalMountFs.ts"
export {
  createErrorPathRewrite,
  type RewriteErrorPaths,
  rewriteWindowsErrorPaths
} from "./messages/createErrorPathRewrite.ts"
export { createDiskResolver } from "./names/createDiskResolver.ts"
export { captureWindowsFolders } from "./windows/captureWindowsFolders.ts"
export type { NativeAddon } from "./windows/NativeAddon.ts"
export { windowsNativeAddon } from "./windows/windowsNativeAddon.ts"
export { readChunk } from "./readChunk.ts"
export { type ListedEntry, safeDisk } from "./SafeDisk.ts"
