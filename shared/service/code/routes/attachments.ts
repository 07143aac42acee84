import { z } from "zod"
import { mutation } from "../../route.ts"
import { TransferSchema, UploadTargetSchema } from "../attachments.ts"

/** Files on their way into a message. */
export const attachmentRoutes = {
  requestUploads: mutation(
    z.object({
      target: UploadTargetSchema,
      messageIdempotencyKey: z.string(),
      files: z.array(
        z.object({ fileName: z.string(), mimeType: z.string(), sizeBytes: z.number() })
      )
    }),
    /** In the order of the files. */
    z.object({
      uploads: z.array(z.object({ attachmentId: z.string(), transfer: TransferSchema }))
    })
  ),
  confirmUploads: mutation(
    z.object({ target: UploadTargetSchema, attachmentIds: z.array(z.string()) }),
    z.object({
      confirmedAttachments: z.array(z.string()),
      unconfirmedAttachments: z.array(
        z.object({
          attachmentId: z.string(),
          reason: z.enum(["not_uploaded", "confirmation_failed", "check_failed"])
        })
      )
    })
  )
}
