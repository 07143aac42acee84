import { z } from "zod"
import { createPatchSchema, type StatePatch } from "../../helpers/state-patch/index.ts"
import { canvasRecordSchema } from "../canvas/CanvasRecord.ts"
import { chatMessageSchema } from "./ChatMessage.ts"
import { chatRecordSchema } from "./ChatRecord.ts"
import { otherText, type OtherText } from "./otherText.ts"

/** The body of a refused request, and what the "error" part of a reply carries. */
const chatErrorSchema = z.object({
  code: z.int().optional(),
  detail: z.string().optional(),
  type: z.string().optional()
})

export type ChatError = z.infer<typeof chatErrorSchema>

/*
 * The reply to a chat request is a stream of lines. Each holds one part as JSON:
 *
 *   bootstrap             the chat as it is now, with its newest turns
 *   message, message, …   what the answer grows by
 *   done                  it is complete; anything else at the end means that the connection broke
 */

const patchesOf = <Root>(schema: z.ZodType<Root>): z.ZodType<readonly StatePatch<Root>[]> =>
  z.array(createPatchSchema(schema))

const knownPartSchema = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("bootstrap"),
    chat: chatRecordSchema,
    /** Of the newest turns only. */
    messages: z.array(chatMessageSchema),
    canvas: z.array(canvasRecordSchema)
  }),
  /** Changes one message. A new one begins with a patch that replaces everything. */
  z.object({
    type: z.literal("message"),
    messageId: z.string(),
    messageVersion: z.int(),
    patches: patchesOf(chatMessageSchema)
  }),
  z.object({ type: z.literal("chat"), patches: patchesOf(chatRecordSchema) }),
  /** A version of a document, new or in place of the one with its id and version. */
  z.object({ type: z.literal("canvas"), canvas: canvasRecordSchema }),
  /** A notice to show with the answer. */
  z.object({ type: z.literal("disclaimer"), text: z.string() }),
  z.object({ type: z.literal("error"), error: chatErrorSchema }),
  z.object({ type: z.literal("done") })
])

type KnownStreamPart = z.infer<typeof knownPartSchema>

/** Of a type that this version does not know. */
export interface UnknownStreamPart {
  type: OtherText
  [field: string]: unknown
}

export type ChatStreamPart = KnownStreamPart | UnknownStreamPart

const knownTypes: Record<KnownStreamPart["type"], true> = {
  bootstrap: true,
  message: true,
  chat: true,
  canvas: true,
  disclaimer: true,
  error: true,
  done: true
}

const streamPartSchema: z.ZodType<ChatStreamPart> = z.union([
  knownPartSchema,
  z.looseObject({ type: otherText(Object.keys(knownTypes)) })
])

/** The part's line, with the newline at its end. */
export function writeStreamPart(part: ChatStreamPart): string {
  return `${JSON.stringify(part)}\n`
}

/** Throws when the line is no part. */
export function readStreamPart(line: string): ChatStreamPart {
  return streamPartSchema.parse(JSON.parse(line))
}
