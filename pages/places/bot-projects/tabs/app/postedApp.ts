import { z } from "zod"
import type { RoomPost } from "../../../../bots/projects/index.ts"

const postedAppSchema = z.object({
  callId: z.string(),
  title: z.string(),
  pluginId: z.string(),
  version: z.string(),
  server: z.string(),
  tool: z.string(),
  input: z.record(z.string(), z.unknown()).catch({}),
  result: z.unknown()
})

/** An app that a bot has put into a room, as its call has shown it. */
export type PostedApp = z.infer<typeof postedAppSchema>

/** Null for what this version can't show. */
export const readPostedApp = ({ app }: RoomPost["apps"][number]): PostedApp | null =>
  postedAppSchema.safeParse(app).data ?? null
