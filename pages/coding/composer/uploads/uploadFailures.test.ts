/*
 * Checks how an upload failure is turned into telemetry, by passing one error of each kind through
 * the function that builds the done event. Each row names the error, the stage it happened in and
 * the expected status, code and class, in that order.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { FileUploadRequestError } from "../../../service/storage-transfer/index.ts"
import {
  buildAttachmentUploadDoneProperties,
  UploadConfirmationError,
  type UploadStage
} from "./uploadFailures.ts"

const refused = (status: number, responseText = "") =>
  new FileUploadRequestError({ status, responseText, statusText: "" })
/**
 * The shape of a service answer that carries details under data, where the code and the HTTP
 * status are read from.
 */
const refusal = (data: object) =>
  TRPCClientError.from({ error: { code: -1, message: "", data } } as never)
/**
 * A client error made from a failed fetch, so it holds no answer from the service.
 */
const offline = TRPCClientError.from(new TypeError("Failed to fetch"))

// Status 302 and status 0 mark the edges: an answer below 400 is unknown, while 0 means that no
// answer came.
it.each<{ error: Error; stage: UploadStage; is: unknown[] }>([
  { error: refused(503), stage: "transfer", is: ["error", null, "http_5xx"] },
  { error: refused(302), stage: "transfer", is: ["error", null, "unknown"] },
  { error: refused(0), stage: "transfer", is: ["error", null, "network"] },
  {
    error: refused(413, '{"error":{"code":"too_big"}}'),
    stage: "transfer",
    is: ["error", "too_big", "http_4xx"]
  },
  { error: offline, stage: "confirm", is: ["error", "trpc_transport", "network"] },
  {
    error: refusal({ httpStatus: 400, reason: "file_upload_rejected", rejection: "too_large" }),
    stage: "request_target",
    is: ["error", "too_large", "http_4xx"]
  },
  {
    error: new UploadConfirmationError(["check_failed", "not_uploaded"]),
    stage: "confirm",
    is: ["error", "not_uploaded", "unknown"]
  },
  {
    error: new DOMException("", "AbortError"),
    stage: "transfer",
    is: ["cancelled", null, "unknown"]
  }
])("tells why an upload has failed: $is", ({ error, stage, is }) => {
  // The duration of 1.6 is there to show the rounding to 2.
  const properties = buildAttachmentUploadDoneProperties({
    attachment: { type: "image", mimeType: "image/png", size: 1 },
    outcome: { status: "error", stage, error },
    durationMs: 1.6,
    nbRetries: 0,
    uploadId: "u",
    uploadBackend: "existing_session",
    uploadBatchId: "b"
  })
  expect(properties).toMatchObject({ duration_ms: 2, failed_stage: stage })
  const { status, error_code, error_class } = properties
  expect([status, error_code, error_class]).toEqual(is)
})
