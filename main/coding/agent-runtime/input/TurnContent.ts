import type { z } from "zod"
import type {
  AnnotationContentChunkSchema,
  PluginMentionSchema
} from "#shared/service/code/content.ts"

/** A file that is there for the agent to read. */
export interface TurnAttachment {
  readonly type: "attachment"
  /** In the attachment store. */
  readonly fileId: string
  readonly name: string
  readonly mimeType: string
  /** In bytes. */
  readonly size: number
  /** Absolute. */
  readonly path: string
  /** Of the message that the file was uploaded for. */
  readonly attachmentMessageIdempotencyKey: string
}

/** A part of what the user has written, its files found. */
export type TurnContentPart =
  | { readonly type: "text"; readonly text: string }
  | z.infer<typeof AnnotationContentChunkSchema>
  | z.infer<typeof PluginMentionSchema>
  | TurnAttachment
