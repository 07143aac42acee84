import { z } from "zod"
import { knownText } from "../chat/otherText.ts"
import { isDocumentsPath } from "./documentPaths.ts"
import { writeNotes } from "./writeNotes.ts"

export const MAX_INLINE_TEXT_BYTES = 64 * 1024
export const MAX_USER_MESSAGE_FILE_BYTES = 20 * 1024 * 1024
/** In characters. */
export const MAX_USER_MESSAGE_LENGTH = 100_000

const quoted = { passage: z.string(), note: z.string().optional() }

/** A passage that the user speaks of: of a document, or of an earlier message. */
export const UserNoteSchema = z.union([
  z.object({
    path: z.string().refine(isDocumentsPath),
    heading: z.string().optional(),
    ...quoted
  }),
  z.object({
    message: z.object({
      /** Leads to it in its thread. */
      id: z.string().optional(),
      role: z.enum(["user", "assistant"]),
      /** Milliseconds since the epoch. */
      at: z.number().nullable()
    }),
    ...quoted
  })
])
export type UserNote = z.infer<typeof UserNoteSchema>

export const UserFileSchema = z.object({
  uri: z.string(),
  name: z.string(),
  mimeType: z.string(),
  /** In bytes. */
  size: z.int().nonnegative()
})
export type UserFile = z.infer<typeof UserFileSchema>

/** Rules of their own, so that a page can tell them before it sends anything. */
export const withUserMessageRules = <
  Message extends {
    readonly text: string
    readonly content?: readonly UserFile[] | undefined
    readonly notes?: readonly UserNote[] | undefined
  }
>(
  schema: z.ZodType<Message>
): z.ZodType<Message> =>
  schema
    .refine(
      ({ text, content = [], notes = [] }) => text !== "" || content.length > 0 || notes.length > 0,
      "A user message needs text, a file or a note."
    )
    .refine(({ notes = [] }) => notes.length === 0 || areNotesShort(notes), {
      message: `A message's notes hold at most ${MAX_INLINE_TEXT_BYTES / 1024} KB together: send fewer notes, or shorter ones.`,
      path: ["notes"]
    })
    .refine(
      ({ content = [] }) => new Set(content.map(({ uri }) => uri)).size === content.length,
      "A user message links each file once."
    )
    .refine(
      ({ content = [] }) =>
        content.reduce((sum, { size }) => sum + size, 0) <= MAX_USER_MESSAGE_FILE_BYTES,
      "A user message's files weigh at most 20 MB together."
    )

const areNotesShort = (notes: readonly UserNote[]): boolean =>
  new TextEncoder().encode(writeNotes(notes)).length <= MAX_INLINE_TEXT_BYTES

/** What a user sends into a thread. */
export const userMessageFields = {
  text: z.string(),
  content: z.array(UserFileSchema).optional(),
  notes: z.array(UserNoteSchema).optional()
}
export type UserMessage = z.infer<z.ZodObject<typeof userMessageFields>>

/** What became of a message. A message that comes again under its key gets the present answer. */
export const SendReceiptSchema = z.discriminatedUnion("kind", [
  z.object({
    kind: z.enum([
      "sent_to_session",
      "queued_for_desktop",
      "held_until_reconnect",
      "queued_until_started",
      "not_delivered"
    ])
  }),
  z.object({
    kind: z.literal("delivering"),
    /** Service and desktop don't speak the same version. */
    skewed: z.boolean().optional()
  }),
  z.object({
    kind: z.literal("files_refused"),
    code: knownText<"upload_blocked" | "upload_expired">(),
    fileName: z.string().optional()
  })
])
export type SendReceipt = z.infer<typeof SendReceiptSchema>
