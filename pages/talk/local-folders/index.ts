export { getLocalFolderApi, type LocalFolderApi } from "./desktop/LocalFolderApi.ts"
export {
  readDesktopErrorCode,
  reportLocalFolderFailure
} from "./desktop/reportLocalFolderFailure.ts"
export {
  usePageLocalFolderApi,
  useReportingLocalFolderApi
} from "./desktop/usePageLocalFolderApi.ts"
export { useFoldersSetting } from "./menu/useFoldersSetting.tsx"
export { useLocalFolderIntro } from "./menu/useLocalFolderIntro.tsx"
export { ProjectFoldersList } from "./project/lateProjectFoldersList.ts"
export { ChatFolders } from "./requests/ChatFolders.tsx"
export { keepNewChatFolders } from "./requests/draftFolders.ts"
export { useShareFoldersWith } from "./requests/useShareFoldersWith.ts"
export { useAreFoldersOffered } from "./useAreFoldersOffered.ts"
