export {
  ModuleCommandRpcs,
  uriCommandQuery,
  type ModuleCommand,
  type OskaModuleCommandQuery,
  type PanelKeyPress
} from "./commandRpcs.ts"
export { defineOskaModule } from "./OskaModule.ts"
export type { OskaModule, OskaPanelDefinition, OskaSettingAction } from "./OskaModule.ts"
export {
  codeSessionScope,
  hostIdOfOskaModuleScope,
  OskaModuleScope,
  oskaModuleScopeFromHostId,
  oskaModuleScopeKey
} from "./OskaModuleScope.ts"
export {
  areSoundSettings,
  decodeOskaModuleSettings,
  soundSettings,
  type ModuleSettings
} from "./decodeModuleSettings.ts"
export { makeOskaModuleSettingsStore } from "./moduleSettings.ts"
export type { OskaModuleSettingsStore, StoredModuleSettings } from "./moduleSettings.ts"
export { modulePanelKind, panelIdOfKind } from "./modulePanelKind.ts"
export {
  decodeTabMessage,
  isPortMessage,
  OskaModuleChannels,
  portMessage,
  tabMessage
} from "./moduleTransport.ts"
export type { OskaModuleConnection, OskaModuleTransport } from "./moduleTransport.ts"
export { tabRequests } from "./tabRequests.ts"
export type { TabAnswer, TabRequest, TabRequestName } from "./tabRequests.ts"
export { browserModule } from "./browser/browserModule.ts"
export {
  BrowserError,
  BrowserRpc,
  type BrowserNavigation,
  type BrowserPanelRequest,
  type FoundInPage
} from "./browser/BrowserRpc.ts"
export { searchEngines, searchUrl, type SearchEngine } from "./browser/searchEngines.ts"
export {
  BrowserLayout,
  BrowserNavigationTarget,
  BrowserState,
  EMPTY_BROWSER_STATE,
  type BrowserAgentActivity
} from "./browser/BrowserState.ts"
export { desktopPanelsModule } from "./desktop-panels/desktopPanelsModule.ts"
export { FILE_LINK_TARGETS, isEditor, type FileLinkTarget } from "./files/fileLinkTargets.ts"
export {
  AttachmentPanelInputSchema,
  FilePanelInput,
  filesModule,
  type Attachment
} from "./files/filesModule.ts"
export {
  FilesRpcs,
  type ContentMatch,
  type ContentSearch,
  type FileContent,
  type FolderEntry,
  type FolderListing,
  type NameSearch
} from "./files/FilesRpcs.ts"
export {
  createFilesViewState,
  FilesViewState,
  type FilesViewUpdate,
  type ScrollPosition
} from "./files/FilesViewState.ts"
export { revealPathInFilesViewState, updateFilesViewState } from "./files/updateFilesViewState.ts"
export { changeGroupOrder, type ChangeGroup, type GitChange } from "./git/GitChange.ts"
export { GitError, WriteFileError, WriteRejected } from "./git/GitErrors.ts"
export { gitModule } from "./git/gitModule.ts"
export {
  GitRpcs,
  type GitBranch,
  type GitChanges,
  type GitComparison,
  type GitDiff
} from "./git/GitRpcs.ts"
export { createGitViewState, GitViewState } from "./git/GitViewState.ts"
export { TerminalPanelInput, terminalModule } from "./terminal/terminalModule.ts"
export {
  MAX_CLIPBOARD_IMAGE_BYTES,
  TerminalError,
  TerminalRpcs,
  type PrefillRejection,
  type TerminalOutputEvent,
  type TerminalOutputItem,
  type TerminalReplay,
  type TerminalShellProblem
} from "./terminal/TerminalRpcs.ts"
export { FilesError } from "./workspace/FilesError.ts"
export type { SaveFileResult } from "./workspace/SaveFileResult.ts"
export { WorkspaceItemRpcs } from "./workspace/WorkspaceItemRpcs.ts"
