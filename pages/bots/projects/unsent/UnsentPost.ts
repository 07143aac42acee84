import { z } from "zod"
import { kept } from "../../../service/kept/index.ts"
import { localPostOf, type RoomPost } from "../room/posts.ts"

const PASSING_CAUSES = ["offline", "updating", "unavailable"] as const
/** What keeps a post from going now, and passes. */
export type PassingCause = (typeof PASSING_CAUSES)[number]

const FINAL_REASONS = ["gone", "no_access", "refused"] as const
/** What keeps it until somebody changes something. */
export type NotSentReason = (typeof FINAL_REASONS)[number]

const unsentPostSchema = z.object({
  projectId: z.string(),
  parentId: z.string().nullable(),
  /** Room text. */
  text: z.string(),
  authorId: z.string(),
  /** When it was written, in milliseconds since the epoch. */
  at: z.number(),
  status: z.union([
    z.object({ kind: z.literal("sending"), cause: z.enum(PASSING_CAUSES).nullable() }),
    z.object({ kind: z.literal("not_sent"), reason: z.enum(FINAL_REASONS) })
  ])
})

/** What somebody has written in a room, until the service has it. */
export type UnsentPost = z.infer<typeof unsentPostSchema>

/** By the id under which the post goes, however often. */
export const unsentPosts = kept("room posts", unsentPostSchema, { limit: null })

/** As it stands in the room meanwhile. */
export const toLocalPost = (id: string, { at, ...post }: UnsentPost): RoomPost => ({
  ...localPostOf(post, at),
  id
})
