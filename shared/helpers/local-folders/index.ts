export {
  getLocalFolderMentionLabel,
  isLocalFolderDisplayPath,
  isWindowsNativePath,
  isWindowsVirtualPath
} from "./displayPath.ts"
