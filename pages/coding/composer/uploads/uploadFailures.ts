/*
 * Turns the outcome of an upload into the flat fields of two telemetry events. Both builders
 * derive an error code, which says what was refused, and an error class, which says whether the
 * network, the request or the service failed. The stage matters to both: the first and last steps
 * are procedure calls, while the transfer is a plain request with errors of another shape.
 */
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { FILE_UPLOAD_REJECTED } from "#shared/records/chat-files/index.ts"
import { isNetworkError } from "../../../service/query/index.ts"
import {
  FileUploadRequestError,
  isTrpcTransportError,
  isAbort,
  zidoVaErrorDetailsOf
} from "../../../service/storage-transfer/index.ts"

/** The way of a file: a place is asked for, the bytes go there, the service looks at them. */
export type UploadStage = "request_target" | "transfer" | "confirm"

type UnconfirmedReason = "not_uploaded" | "confirmation_failed" | "check_failed"

/** The service does not have a file that was sent. */
export class UploadConfirmationError extends Error {
  /**
   * A literal name lets logs tell this error from a plain Error.
   */
  override readonly name = "UploadConfirmationError"
  readonly reasons: readonly UnconfirmedReason[]

  constructor(reasons: readonly UnconfirmedReason[]) {
    super(`Attachments were not confirmed: ${reasons.join(", ")}`)
    this.reasons = reasons
  }
}

/**
 * Asking for a place and confirming go through tRPC; only the bytes take another way.
 */
const isProcedureStage = (stage: UploadStage): boolean => stage !== "transfer"

/** The worst first. */
const unconfirmedReasons = ["not_uploaded", "confirmation_failed", "check_failed"] as const

/**
 * Goes from the most specific source to the least: the confirmation reasons, a transport failure,
 * the data of a service error, and last the details in a storage answer. Undefined means that none
 * of them gave a code.
 */
export function uploadErrorCode(error: unknown, stage: UploadStage): string | undefined {
  if (error instanceof UploadConfirmationError) {
    // Several files can fail for different reasons but the event has room for one. For
    // check_failed and not_uploaded it gives not_uploaded, whatever their order in the error.
    return unconfirmedReasons.find((reason) => error.reasons.includes(reason))
  }
  if (isProcedureStage(stage) && isTrpcTransportError(error)) return "trpc_transport"
  const data = (error as { readonly data?: Readonly<Record<string, unknown>> } | null)?.data
  if (data) {
    const { reason, rejection } = data
    // A rejected file has a general reason, so the rejection says more: file_upload_rejected with
    // too_large gives too_large. For other errors the reason comes first and the rejection only
    // fills in for it.
    const code = reason === FILE_UPLOAD_REJECTED ? rejection : (reason ?? rejection)
    return typeof code === "string" ? code : undefined
  }
  return zidoVaErrorDetailsOf(error)?.code
}

export function classifyUploadError(error: unknown, stage: UploadStage): string {
  const status = httpStatusOf(error)
  // A storage request without an answer has status 0. Other errors have no such mark and are
  // judged by isNetworkError.
  const isUnanswered =
    error instanceof FileUploadRequestError ? status === 0 : isNetworkError(error)
  // Must come before the status checks, since an unanswered request has status 0 and would end as
  // unknown.
  if (isUnanswered || (isProcedureStage(stage) && isTrpcTransportError(error))) return "network"
  if (status >= 500) return "http_5xx"
  return status >= 400 ? "http_4xx" : "unknown"
}

function httpStatusOf(error: unknown): number {
  if (error instanceof FileUploadRequestError) return error.status
  // Anything can be thrown, so null and undefined become an empty object before data is read.
  // Without a numeric status the result is 0, which the classification takes as unknown unless the
  // network was at fault.
  const { data } = (error ?? {}) as { readonly data?: { readonly httpStatus?: unknown } }
  return typeof data?.httpStatus === "number" ? data.httpStatus : 0
}

interface DescribedAttachment {
  readonly type: string
  readonly mimeType: string
  readonly size: number
}

/** Says which files went together, and how. */
interface UploadBatch {
  readonly uploadBackend: string
  readonly uploadBatchId: string
}

export type UploadOutcome =
  | { readonly status: "success" }
  | { readonly status: "error"; readonly stage: UploadStage; readonly error: unknown }

export const buildAttachmentUploadErrorProperties = ({
  stage,
  nbFiles,
  attachment,
  error,
  uploadBackend,
  uploadBatchId
}: UploadBatch & {
  readonly stage: UploadStage
  readonly nbFiles: number
  readonly attachment?: DescribedAttachment | undefined
  readonly error: unknown
}): TelemetryFields => ({
  stage,
  nb_files: nbFiles,
  file_type: attachment?.type ?? null,
  file_mime_type: attachment?.mimeType ?? null,
  file_size: attachment?.size ?? null,
  error_class: classifyUploadError(error, stage),
  error_code: uploadErrorCode(error, stage) ?? null,
  upload_backend: uploadBackend,
  upload_batch_id: uploadBatchId
})

/**
 * Covers both outcomes with the same set of fields: success fills the failure fields with null. An
 * aborted upload gets the status cancelled but keeps its stage and class.
 */
export const buildAttachmentUploadDoneProperties = ({
  attachment,
  outcome,
  durationMs,
  nbRetries,
  uploadId,
  uploadBackend,
  uploadBatchId
}: UploadBatch & {
  readonly attachment: DescribedAttachment
  readonly outcome: UploadOutcome
  readonly durationMs: number
  readonly nbRetries: number
  readonly uploadId: string
}): TelemetryFields => ({
  duration_ms: Math.round(durationMs),
  nb_retries: nbRetries,
  file_mime_type: attachment.mimeType,
  file_size_bytes: attachment.size,
  upload_backend: uploadBackend,
  upload_batch_id: uploadBatchId,
  upload_id: uploadId,
  ...(outcome.status === "success"
    ? { status: "success", failed_stage: null, error_code: null, error_class: null }
    : {
        status: isAbort(outcome.error) ? "cancelled" : "error",
        failed_stage: outcome.stage,
        error_code: uploadErrorCode(outcome.error, outcome.stage) ?? null,
        error_class: classifyUploadError(outcome.error, outcome.stage)
      })
})
