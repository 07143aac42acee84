import { TRPCClientError } from "@trpc/client"
import {
  FILE_REJECTIONS,
  FILE_UPLOAD_REJECTED,
  type FileRejection
} from "#shared/records/chat-files/index.ts"
import { causesOf } from "../../../service/storage-transfer/index.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { UserFacingFileUploadError } from "./UserFacingFileUploadError.ts"

export interface UploadRefusal {
  readonly rejection: FileRejection
  /** Null when the refusal is about none alone. */
  readonly fileName: string | null
}

interface NamedAttachment {
  readonly name: string
}

export interface FailedRequest {
  readonly error: unknown
  /** All files of the request, in its order. */
  readonly attachments: readonly NamedAttachment[]
  readonly failedAttachment?: NamedAttachment | undefined
}

/** Which file the service refuses, and why. Null for every other error. */
export function uploadRefusalOf(request: FailedRequest): UploadRefusal | null {
  const error = causesOf(request.error).find((link) => link instanceof TRPCClientError)
  const data = (error?.data ?? {}) as Readonly<Record<string, unknown>>
  if (data["reason"] === FILE_UPLOAD_REJECTED) {
    const { rejection, fileName } = data
    return isRejection(rejection)
      ? { rejection, fileName: typeof fileName === "string" ? fileName : null }
      : null
  }
  if (data["code"] === "BAD_REQUEST" && Array.isArray(data["inputIssues"])) {
    return requestInputRefusalOf(data["inputIssues"] as InputIssue[], request.attachments)
  }
  return agentsApiRejectionOf(data, request.failedAttachment)
}

const isRejection = (value: unknown): value is FileRejection =>
  FILE_REJECTIONS.some((rejection) => rejection === value)

interface InputIssue {
  readonly code: string
  readonly path: readonly (string | number)[]
}

/** The service does not even look at a file that is described as empty or too large. */
function requestInputRefusalOf(
  issues: readonly InputIssue[],
  attachments: readonly NamedAttachment[]
): UploadRefusal | null {
  for (const { code, path } of issues) {
    const [list, index, field] = path
    const attachment = list === "attachments" ? attachments[Number(index)] : undefined
    if (!attachment || field !== "size") continue
    const rejection = code === "too_small" ? "empty_file" : "too_large"
    return { rejection, fileName: attachment.name }
  }
  return null
}

/** The agents' own uploads name the rejection alone. */
function agentsApiRejectionOf(
  { rejection }: Readonly<Record<string, unknown>>,
  failed: NamedAttachment | undefined
): UploadRefusal | null {
  return isRejection(rejection) ? { rejection, fileName: failed?.name ?? null } : null
}

const messageKeys = {
  unsupported_type: "file_upload.error_file_type_unsupported",
  unknown_type: "file_upload.error_file_type_unknown",
  invalid_text_content: "file_upload.error_file_not_utf8",
  empty_file: "file_upload.error_file_empty",
  too_large: "file_upload.error_file_too_large"
} as const satisfies Partial<Record<FileRejection, string>>

function getRefusalMessage(refusal: UploadRefusal, t: TranslateChat): string | null {
  const { rejection, fileName: filename } = refusal
  if (rejection === "uploads_disabled") return t("file_upload.error_uploads_disabled")
  return filename === null ? null : t(messageKeys[rejection], { filename })
}

/** The error to show: one with a message where the service has refused a file, else as it was. */
export function toUploadRefusalError(request: FailedRequest, t: TranslateChat): unknown {
  const refusal = uploadRefusalOf(request)
  const message = refusal && getRefusalMessage(refusal, t)
  return message ? new UserFacingFileUploadError(message, { cause: request.error }) : request.error
}
