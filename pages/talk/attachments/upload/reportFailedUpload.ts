/*
 * Shows a failed upload to the user, tracks it, and captures it as an exception when it carries a
 * positive status. Only a user-facing error has its own message shown; any other gets a general
 * text with the file name. The tracked details are drawn from the error and its direct cause.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { captureException, track } from "../../../base/telemetry/index.ts"
import { causesOf } from "../../../service/storage-transfer/index.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { showFileError } from "./showFileError.tsx"
import { UserFacingFileUploadError } from "./UserFacingFileUploadError.ts"

interface FailedFile {
  readonly name: string
  readonly type: string
  readonly mimeType: string
  readonly size: number
}

/** Tells the user and us that a file was not uploaded. Nothing of its content leaves. */
export function reportFailedUpload(
  error: unknown,
  file: FailedFile,
  failureContext: Readonly<Record<string, string>>,
  t: TranslateChat
): void {
  const isUserFacing = error instanceof UserFacingFileUploadError
  showFileError(isUserFacing ? error.message : t("errors.upload", { filename: file.name }), t)
  const properties = uploadErrorTrackingProperties(error)
  // `failureContext` is spread after the error's properties, so it wins where both have a key.
  track(TrackingEventName.FILE_UPLOAD_ERROR, {
    ...properties,
    ...failureContext,
    error_reason: isUserFacing ? "upload_user_facing_error" : "upload_request_failed",
    files: [{ file_type: file.type, file_mime_type: file.mimeType, file_size: file.size }]
  })
  const { status } = properties
  // Errors without a numeric status, or with status 0, are tracked but not captured.
  if (typeof status === "number" && status > 0) captureException(error, { tags: failureContext })
}

function uploadErrorTrackingProperties(error: unknown): TelemetryFields {
  // A user-facing error has no status of its own, so the value is found on the error it wraps. The
  // nearest link that has the field wins.
  const first = (name: string): unknown =>
    causesOf(error)
      .slice(0, 2)
      .map((link) => (link as Readonly<Record<string, unknown>>)[name])
      .find((value) => value !== undefined)
  // `name` is that of the outer error, even where the status comes from its cause.
  return {
    name: error instanceof Error ? error.name : undefined,
    status: first("status"),
    responseText: first("responseText"),
    error_code: first("error_code")
  }
}
