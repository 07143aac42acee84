export {
  dismissOpenCanvaInAppPopover,
  getOpenCanvaInAppErrorType,
  type OpenCanvaInAppErrorType,
  type OpenCanvaInAppState
} from "./openInApp.ts"
export { takeCurrentOpenCanvaInAppResume } from "./openInAppAddresses.ts"
export { readResultStringProperty, readStringProperty } from "./readResultStringProperty.ts"
export {
  findUploadTool,
  getUploadMaxBase64Length,
  isUploadExcludedByAdmin,
  readStringMaxLength,
  resolveUploadIntegration,
  type ConnectorTool,
  type UploadConnector,
  type UploadIntegration
} from "./resolveUploadIntegration.ts"
export { OPEN_IN_APP_STORAGE_CONFIGS, type StorageName } from "./storageConfigs.ts"
