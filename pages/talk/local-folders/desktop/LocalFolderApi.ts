import type {
  ApprovalPromptsApi,
  FolderAccessApi,
  PageFailuresApi
} from "../../../base/desktop-api/index.ts"

/** What the desktop does with the folders that people share with a chat, and with questions about them. */
export type LocalFolderApi = FolderAccessApi & ApprovalPromptsApi & PageFailuresApi

const operations: Readonly<Record<keyof LocalFolderApi, true>> = {
  pickLocalFolder: true,
  getLocalFolders: true,
  removeLocalFolder: true,
  getProjectFolders: true,
  removeProjectFolder: true,
  getLocalFolderForRequest: true,
  assignLocalFolder: true,
  subscribeLocalBridgeState: true,
  subscribeApprovalPrompts: true,
  answerApprovalPrompt: true,
  refileApprovalPrompt: true,
  clearApprovalPromptAnswers: true,
  closeApprovalPrompts: true,
  reportComputerAccessFailure: true
}

/** Null in a plain browser, and on a desktop that shares no folders. */
export const getLocalFolderApi = (desktopApi: object | null): LocalFolderApi | null =>
  desktopApi && canShareFolders(desktopApi) ? desktopApi : null

const canShareFolders = (desktopApi: object): desktopApi is LocalFolderApi =>
  Object.keys(operations).every((operation) => operation in desktopApi)
