export { getLocalFolderApi, type LocalFolderApi } from "./desktop/LocalFolderApi.ts"
export {
  readDesktopErrorCode,
  reportLocalFolderFailure,
  type LocalFolderAction
} from "./desktop/reportLocalFolderFailure.ts"
export {
  usePageLocalFolderApi,
  useReportingLocalFolderApi
} from "./desktop/usePageLocalFolderApi.ts"
export { useChatLocalFolder } from "./menu/useChatLocalFolder.ts"
export { useLocalFolderIntro } from "./menu/useLocalFolderIntro.tsx"
export { keepNewChatFolders, type LocalFolderPlace } from "./requests/draftFolders.ts"
export { toPublicComputerAccess } from "./requests/toPublicComputerAccess.ts"
export { useChatLocalFolderForRequests } from "./requests/useChatLocalFolderForRequests.ts"
