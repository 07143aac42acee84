import { z } from "zod"

/**
 * What a page tells that shows a bot's browser or terminal in a frame. It opens its own connections, and the
 * window around it learns of them by these words alone.
 */
export const LivePageMessageSchema = z.discriminatedUnion("type", [
  /** There is a picture. */
  z.object({ type: z.literal("loaded") }),
  /** Whoever opened it isn't signed in any more. */
  z.object({ type: z.literal("signed_out") }),
  /** Somebody watches elsewhere, and there is room for no more. */
  z.object({ type: z.literal("replaced") }),
  z.object({ type: z.literal("failed") }),
  /** Its user has pressed the keys that lead out of it. */
  z.object({ type: z.literal("leave") })
])
export type LivePageMessage = z.infer<typeof LivePageMessageSchema>

/** Leads out of a page that takes every other key. */
export const LEAVE_LIVE_PAGE_KEYS = "Shift+Escape"
