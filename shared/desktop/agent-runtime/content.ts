import { z } from "zod"
import { knownText, otherText } from "../../records/chat/otherText.ts"

const textBlock = z.object({ type: z.literal("text"), text: z.string() })

const linked = {
  uri: z.string(),
  name: z.string(),
  mediaType: z.string(),
  /** In bytes. */
  size: z.number()
}

/** A part of what the agent reads or writes. */
export const AppServerContentBlockSchema = z.union([
  z.discriminatedUnion("type", [
    textBlock,
    z.object({
      type: z.literal("resource"),
      resource: z.union([
        z.discriminatedUnion("kind", [
          z.object({
            kind: z.literal("text"),
            uri: z.string(),
            mediaType: z.string(),
            text: z.string()
          }),
          z.object({ kind: z.literal("link"), ...linked })
        ]),
        z.looseObject({ kind: otherText(["text", "link"]) })
      ])
    }),
    z.object({
      type: z.literal("image"),
      attachment: z.object({
        source: z.union([
          z.object({ kind: z.literal("file"), path: z.string() }),
          z.looseObject({ kind: otherText(["file"]) })
        ]),
        /** The file's name. */
        alias: z.string(),
        mimeType: z.string()
      })
    })
  ]),
  z.looseObject({ type: otherText(["text", "resource", "image"]) })
])
export type AppServerContentBlock = z.infer<typeof AppServerContentBlockSchema>

/** How pages show a message again later. Only the app that wrote it reads the parts. */
export const UserDisplayContentSchema = z.object({
  version: z.number(),
  /** The program that wrote it. */
  host: z.string(),
  content: z.array(z.looseObject({ type: z.string() }))
})
export type UserDisplayContent = z.infer<typeof UserDisplayContentSchema>

/** The same blocks, as they wait in the queue. */
const AppServerQueueBlockSchema = z.union([
  z.discriminatedUnion("type", [
    textBlock,
    z.object({
      type: z.literal("image"),
      uri: z.string(),
      mediaType: z.string(),
      altText: z.string()
    }),
    z.object({
      type: z.literal("embedded_resource"),
      uri: z.string(),
      mediaType: z.string(),
      text: z.string()
    }),
    z.object({ type: z.literal("resource_link"), ...linked })
  ]),
  z.looseObject({ type: otherText(["text", "image", "embedded_resource", "resource_link"]) })
])
export type AppServerQueueBlock = z.infer<typeof AppServerQueueBlockSchema>

export const AppServerQueueEntrySchema = z.object({
  role: knownText<"user" | "assistant">(),
  /** Becomes the `id` of the history's entry once the turn begins. */
  entryId: z.string().optional(),
  content: z.array(AppServerQueueBlockSchema),
  /**
   * Under "oska.userDisplayContent" and "oska.messageContext" stands what becomes the history entry's
   * `userDisplayContent` and `messageContext`.
   */
  annotations: z.record(z.string(), z.unknown())
})
export type AppServerQueueEntry = z.infer<typeof AppServerQueueEntrySchema>

export const AppServerQueueItemSchema = z.object({
  id: z.string(),
  entries: z.array(AppServerQueueEntrySchema)
})
export type AppServerQueueItem = z.infer<typeof AppServerQueueItemSchema>

/** Messages that wait for their turn. */
export const AppServerTurnQueueSchema = z.object({
  paused: z.boolean(),
  items: z.array(AppServerQueueItemSchema)
})
export type AppServerTurnQueue = z.infer<typeof AppServerTurnQueueSchema>
