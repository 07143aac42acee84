export { createCopiedFilesDownloader } from "./createCopiedFilesDownloader.ts"
export { createFilesLayerEnvironment } from "./createFilesLayerEnvironment.ts"
export {
  createFilesLayerProcessTransport,
  type FilesLayerProcessTransport
} from "./createFilesLayerProcessTransport.ts"
export type {
  ApprovalDiagnostics,
  ChangeSetToRule,
  FilesLayerHostOptions,
  ProtectedReadsToRule,
  Ruling,
  TakenAnswer
} from "./hostInterfaces.ts"
export { TOOL_CALL_ID_PATTERN } from "./readRelayedCall.ts"
export { createWindowsFolders } from "./windows-metadata/createWindowsFolders.ts"
