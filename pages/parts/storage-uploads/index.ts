export {
  dismissOpenCanvaInAppPopover,
  getOpenCanvaInAppErrorType,
  type OpenCanvaInAppState
} from "./openInApp.ts"
export { takeCurrentOpenCanvaInAppResume } from "./openInAppAddresses.ts"
export { readResultStringProperty } from "./readResultStringProperty.ts"
export {
  findUploadTool,
  isUploadExcludedByAdmin,
  resolveUploadIntegration,
  type ConnectorTool
} from "./resolveUploadIntegration.ts"
export { type StorageName } from "./storageConfigs.ts"
