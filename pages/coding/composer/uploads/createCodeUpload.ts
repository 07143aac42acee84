/*
 * Uploads one attachment in three steps: it asks the service for a place, sends the bytes there,
 * and has the service confirm them. The stage variable moves along with these steps, so that the
 * catch block can tell where a failure happened. A finished or failed attempt is tracked with its
 * duration and retries, and an error is thrown on to the caller after that. The result carries the
 * message key and the place it was uploaded for, which later decide which message can bring the
 * file along.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import type { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import type { UploadAttachment } from "../../../talk/attachments/index.ts"
import { uploadAttachmentBytes } from "./uploadAttachmentBytes.ts"
import {
  buildAttachmentUploadDoneProperties,
  buildAttachmentUploadErrorProperties,
  UploadConfirmationError,
  type UploadOutcome,
  type UploadStage
} from "./uploadFailures.ts"
import { requestUploadTarget, uploadPlaceOf, type CodeUploadTarget } from "./uploadTarget.ts"

export interface CodeUploadOptions {
  readonly client: Pick<ReturnType<typeof useCodeTRPCClient>, "attachments">
  /** It may take a while until there is one. */
  readonly getTarget: () => CodeUploadTarget | Promise<CodeUploadTarget>
  /** Of the message that the files go with. */
  readonly ensureMessageKey: () => string
  readonly track: (name: TrackingEventName, properties: TelemetryFields) => unknown
}

/** Brings a file to the session that will read it. */
export const createCodeUpload =
  ({ client, getTarget, ensureMessageKey, track }: CodeUploadOptions): UploadAttachment =>
  async (attachment, { signal, onProgress }) => {
    const { name: fileName, mimeType, size: sizeBytes, data } = attachment
    // Taken before the target is awaited, so the reported duration includes the wait for a
    // session.
    const startedAt = performance.now()
    let stage: UploadStage = "request_target"
    let nbRetries = 0
    // Stands outside the try, since both events need the backend type that comes from it. A
    // rejection here goes to the caller without an event.
    const used = await getTarget()
    const batch = { uploadBackend: used.type, uploadBatchId: crypto.randomUUID() }
    const report = (outcome: UploadOutcome, uploadId: string) =>
      void track(
        TrackingEventName.OSKA_ATTACHMENT_UPLOAD_DONE,
        buildAttachmentUploadDoneProperties({
          ...batch,
          attachment,
          outcome,
          durationMs: performance.now() - startedAt,
          nbRetries,
          uploadId
        })
      )
    try {
      const target = requestUploadTarget(used)
      // Kept in a variable because the request and the returned reference must name the same
      // message.
      const messageIdempotencyKey = ensureMessageKey()
      const { uploads } = await client.attachments.requestUploads.mutate(
        { target, messageIdempotencyKey, files: [{ fileName, mimeType, sizeBytes }] },
        { signal }
      )
      const [place] = uploads
      if (!place) throw new Error("The service has given no place for a file")
      const { attachmentId: id, transfer } = place
      stage = "transfer"
      await uploadAttachmentBytes({
        attachment,
        transfer,
        uploadIndex: 0,
        // The transfer also reports a local id and a cancel function; the caller takes only the
        // percentage.
        onProgress: ({ progress }) => onProgress(progress),
        onRetry: () => {
          nbRetries++
        },
        signal
      })
      stage = "confirm"
      const { unconfirmedAttachments } = await client.attachments.confirmUploads.mutate(
        { target, attachmentIds: [id] },
        { signal }
      )
      // The call can succeed and still list files that the service could not confirm. Throwing
      // sends them down the same path as other failures, with their reasons kept.
      if (unconfirmedAttachments.length > 0) {
        throw new UploadConfirmationError(unconfirmedAttachments.map(({ reason }) => reason))
      }
      report({ status: "success" }, id)
      return {
        status: "uploaded",
        reference: {
          referenceType: "message_file",
          reference: { type: "resource_id", subType: "attachment", id },
          uploadedFor: { messageKey: messageIdempotencyKey, place: uploadPlaceOf(used) }
        },
        // Until the message is sent nobody can read the file but this page.
        preview: { type: "browser_read_url", url: URL.createObjectURL(data) }
      }
    } catch (error) {
      // The local id stands in here, as a failure may come before the service has given an id.
      report({ status: "error", stage, error }, attachment.localAttachmentId)
      // A cancelled upload is no error event, but the done event above still counts it.
      if (!signal.aborted) {
        track(
          TrackingEventName.OSKA_ATTACHMENT_UPLOAD_ERROR,
          buildAttachmentUploadErrorProperties({ ...batch, stage, nbFiles: 1, attachment, error })
        )
      }
      throw error
    }
  }
