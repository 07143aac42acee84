export {
  dismissOpenCanvaInAppPopover,
  getOpenCanvaInAppErrorType,
  type OpenCanvaInAppState
} from "./openInApp.ts"
export {
  buildOpenCanvaInAppRedirectUrl,
  OPEN_IN_APP_INTENT_PARAMS,
  OPEN_IN_APPS,
  takeCurrentOpenCanvaInAppResume,
  type OpenCanvaInAppResume,
  type OpenInApp
} from "./openInAppAddresses.ts"
export { readResultStringProperty } from "./readResultStringProperty.ts"
export {
  findUploadTool,
  isUploadExcludedByAdmin,
  resolveUploadIntegration,
  type ConnectorTool
} from "./resolveUploadIntegration.ts"
export { type StorageName } from "./storageConfigs.ts"
