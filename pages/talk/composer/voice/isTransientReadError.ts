import { isRetryableError } from "#shared/helpers/retry/index.ts"
import {
  FileUploadRequestError,
  isTransientUploadPutError
} from "../../../service/storage-transfer/index.ts"

/** Whether the same recording may be written down later. */
export const isTransientReadError = (error: unknown): boolean =>
  error instanceof FileUploadRequestError
    ? isTransientUploadPutError(error)
    : isRetryableError(error)
