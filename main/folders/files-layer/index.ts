export { allEnded } from "./apply/allEnded.ts"
export {
  answerForStoppedFilesLayer,
  answerToolCall,
  type FilesLayerStop
} from "./server/answerForStoppedFilesLayer.ts"
export {
  isJsonRpcMessage,
  isRequest,
  isResponse,
  type JsonRpcMessage,
  type JsonRpcRequest,
  type JsonRpcResponse,
  readCancelledId
} from "./calls/jsonRpc.ts"
export { withCallDiagnostics } from "./transfers/callDiagnostics.ts"
export { holdsBytesOf } from "./transfers/holdsBytesOf.ts"
export {
  type DownloadTargets,
  readDownloadTargets,
  readUploadTarget,
  type UploadTarget
} from "./transfers/transferNeed.ts"
export { COPY_LIMITS } from "./transfers/copiedFiles.ts"
