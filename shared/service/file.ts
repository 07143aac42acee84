import { z } from "zod"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "../records/chat-files/index.ts"
import { procedure, router } from "./procedures.ts"

const attachmentSchema = z.object({
  name: z.string(),
  /** The kind, such as "image". */
  type: z.string(),
  mimeType: z.string(),
  size: z.int().min(1).max(MAX_UPLOAD_ATTACHMENT_SIZE_BYTES)
})

const uploadPlaceSchema = z.object({
  /** Takes the file by PUT, with these headers, for a while. */
  uploadUrl: z.string(),
  headers: z.record(z.string(), z.string()),
  /** Names the file in messages. */
  storageUrl: z.string(),
  /** Where pages read it, as long as the file is there. */
  previewUrl: z.string()
})

const uploadRequest = z.object({
  /** The kind, such as "audio". */
  type: z.string(),
  count: z.int().min(1).max(20),
  /** Whether the files are to be read at addresses that need no sign-in, for a while. */
  includeReadUrl: z.boolean(),
  mimeType: z.string()
})

const uploadAnswer = z.object({
  /** They take the files by PUT, with these headers, for a while. */
  uploadURLs: z.array(z.string()),
  readURLs: z.array(z.string()).optional(),
  uploadHeaders: z.record(z.string(), z.string()).optional()
})

export type FileUploadRequest = z.infer<typeof uploadRequest>
export type FileUploadAnswer = z.infer<typeof uploadAnswer>
export type UploadAttachment = z.infer<typeof attachmentSchema>
export type UploadPlace = z.infer<typeof uploadPlaceSchema>

export interface FileHandlers {
  readonly createUploads: (attachments: readonly UploadAttachment[]) => UploadPlace[]
  readonly uploadFile: (request: FileUploadRequest) => FileUploadAnswer
}

export const fileRouter = (handlers: FileHandlers) =>
  router({
    /** Places in the storage, in the order of the files. One refused file refuses the call. */
    createUploads: procedure
      .input(z.object({ attachments: z.array(attachmentSchema) }))
      .output(z.array(uploadPlaceSchema))
      .mutation(({ input }) => handlers.createUploads(input.attachments)),
    /** Places for files that belong to no message. */
    uploadFile: procedure
      .input(uploadRequest)
      .output(uploadAnswer)
      .mutation(({ input }) => handlers.uploadFile(input))
  })
