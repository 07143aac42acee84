export {
  type DiskFolder,
  type FileMetadata,
  type NativeFileChanges,
  type NativeFileCopy,
  openDiskFolder
} from "./DiskFolder.ts"
export { refuseChange, toChangeError } from "./changes/changeErrors.ts"
export { checkChange, checkFileWritable } from "./changes/checkChange.ts"
export { copyBytes, fillCopy } from "./changes/fillCopy.ts"
export { openEntry, openWithoutFollowing } from "./changes/openEntry.ts"
export { recheckWindowsParent } from "./changes/recheckWindowsParent.ts"
export { diskError, readErrorCode, renameErrorPath } from "./diskErrors.ts"
export {
  type HandleStat,
  isAsSeen,
  kindOf,
  OWNER_WRITE_BIT,
  PERMISSION_BITS,
  toHandleStat,
  toSeenEntry
} from "./HandleStat.ts"
export { createLocalMountFs, type LocalMountFs } from "./local-mount/createLocalMountFs.ts"
export {
  createErrorPathRewrite,
  type RewriteErrorPaths,
  rewriteWindowsErrorPaths
} from "./messages/createErrorPathRewrite.ts"
export {
  explainSandboxRefusal,
  isMaskedFolderError,
  readCopyErrorCode
} from "./messages/shellErrors.ts"
export { createDiskResolver } from "./names/createDiskResolver.ts"
export { findSymbolicLink, isAtOrUnderOnDisk, lstatInFolders } from "./names/wayThroughFolders.ts"
export { captureWindowsFolders } from "./windows/captureWindowsFolders.ts"
export { createNativeDisks, type NativeDisks } from "./windows/createNativeDisks.ts"
export type { NativeAddon } from "./windows/NativeAddon.ts"
export { windowsNativeAddon } from "./windows/windowsNativeAddon.ts"
export { createSafeDisk, type ListedEntry, type SafeDisk, safeDisk } from "./SafeDisk.ts"
