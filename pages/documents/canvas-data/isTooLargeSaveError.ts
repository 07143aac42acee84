import { TRPCClientError } from "@trpc/client"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { extractProcedureErrorDetails } from "../../service/query/index.ts"
import { FileUploadRequestError } from "../../service/storage-transfer/index.ts"

const TOO_LARGE = 413

/** Whether the service, or the store of its files, has refused a document for its size. */
export function isTooLargeSaveError(error: unknown): boolean {
  if (error instanceof TRPCClientError) {
    const isRefused = extractProcedureErrorDetails(error)?.code === "PAYLOAD_TOO_LARGE"
    return isRefused || getErrorHttpStatus(error) === TOO_LARGE
  }
  return error instanceof FileUploadRequestError && error.status === TOO_LARGE
}
