import { z } from "zod"
import { dateTime } from "../../helpers/values/dateTime.ts"

/** One version of a document that stands beside a chat's answers. */
export const canvasRecordSchema = z.object({
  /** All versions of one document share it. */
  id: z.string(),
  /** 0 for a draft that the answer is still writing. */
  version: z.int(),
  status: z.string(),
  /** Who made this version. */
  role: z.enum(["assistant", "user"]),
  identifier: z.string(),
  type: z.string(),
  turn: z.int(),
  content: z.string(),
  /** Where the service keeps its files: "zidova" is its file store. */
  files: z.looseObject({ type: z.string(), size: z.number().optional() }).nullable(),
  /** The files themselves, as a `CanvasFolder`. Large decks come without it, and are fetched. */
  folder: z.unknown().optional(),
  options: z.looseObject({ language: z.string().optional() }).nullable(),
  readonly: z.boolean(),
  title: z.string().nullable(),
  createdAt: dateTime,
  contentUpdatedAt: dateTime,
  createdById: z.string().nullish(),
  /** Empty while a draft's chat is unknown. */
  chatId: z.string(),
  /** The version that this one was made from. */
  parentId: z.string().nullable(),
  parentVersion: z.int().nullable(),
  /** The message that made this version. */
  messageId: z.string().nullable(),
  messageVersion: z.int().nullable(),
  /** Sorts the versions of one document. */
  order: z.number(),
  prevVersion: z.int().nullable(),
  nextVersion: z.int().nullable(),
  versionCount: z.int(),
  versionIndex: z.int()
})

export type CanvasRecord = z.infer<typeof canvasRecordSchema>
