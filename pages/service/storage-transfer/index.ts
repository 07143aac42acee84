export { abortError, causesOf, FileUploadRequestError, isAbort } from "./errors.ts"
export {
  isConcurrentUpdate,
  isTransientUploadPutError,
  isTrpcTransportError,
  uploadPutWithRetry,
  waitBeforeResend,
  withRetry,
  zidoVaErrorDetailsOf,
  type RetryOptions
} from "./retry.ts"
export { uploadFileWithProgress } from "./uploadFileWithProgress.ts"
export { toPercent, type UploadProgressReport, type UploadRequest } from "./UploadRequest.ts"
export { uploadThroughBundledDesktop } from "./uploadThroughBundledDesktop.ts"
export { uploadThroughXMLHttpRequest } from "./uploadThroughXMLHttpRequest.ts"
