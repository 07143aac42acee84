export {
  getLocalFolderMentionLabel,
  isLocalFolderDisplayPath,
  isWindowsNativePath,
  isWindowsVirtualPath
} from "./displayPath.ts"
export { isComputerAccessHomePath } from "./homePath.ts"
