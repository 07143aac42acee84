export {
  getLocalFolderMentionLabel,
  isLocalFolderDisplayPath,
  isWindowsVirtualPath
} from "./displayPath.ts"
export { isComputerAccessHomePath } from "./homePath.ts"
