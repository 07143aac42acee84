import { z } from "zod"

/** A comment on a passage of a message. */
const AnnotationSchema = z.object({
  comment: z.string(),
  label: z.string().optional(),
  target: z
    .object({
      sessionId: z.string(),
      messageId: z.string(),
      /** The passage, with what stands around it. */
      anchor: z.object({
        textBefore: z.string(),
        selectedText: z.string(),
        textAfter: z.string()
      })
    })
    .optional()
})
export type Annotation = z.infer<typeof AnnotationSchema>

export const AnnotationContentChunkSchema = AnnotationSchema.extend({
  type: z.literal("annotation")
})

export const ResourceIdSchema = z.object({
  type: z.literal("resource_id"),
  subType: z.enum(["attachment", "skill", "connector"]),
  id: z.string(),
  name: z.string().optional(),
  /** How its author saw it, for a page that can't find it any more. */
  display: z.unknown().optional()
})

export const ResourceLinkSchema = z.object({ type: z.literal("resource_link"), uri: z.string() })

export const PluginMentionSchema = z.object({
  type: z.literal("plugin_mention"),
  name: z.string(),
  displayName: z.string()
})

/** A part of what a user has written. */
export const UserContentInputSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("text"), text: z.string() }),
  ResourceIdSchema,
  ResourceLinkSchema,
  PluginMentionSchema,
  AnnotationContentChunkSchema
])
export type UserContentInput = z.infer<typeof UserContentInputSchema>

/** What apps tell the agent along with a message. */
export const MessageContextSchema = z.record(z.string(), z.unknown())
export type MessageContext = z.infer<typeof MessageContextSchema>

/** What a page can show in the place of a resource's id. */
export const ResolvedResourceSchema = z.object({
  kind: z.enum(["attachment", "connector", "skill"]),
  id: z.string(),
  status: z.enum(["available", "unavailable"]),
  url: z.string().optional(),
  display: z
    .object({
      name: z.string(),
      mimeType: z.string().optional(),
      /** In bytes. */
      size: z.number().optional()
    })
    .optional()
})
export type ResolvedResource = z.infer<typeof ResolvedResourceSchema>
