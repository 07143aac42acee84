import { z } from "zod"
import { MAX_USER_MESSAGE_FILE_BYTES } from "../../records/bots/userMessages.ts"
import { mutation } from "../route.ts"

export const fileRoutes = {
  /** Places in the storage, in the order of the files. One refused file refuses the call. */
  requestUploads: mutation(
    z.object({
      botId: z.string(),
      files: z.array(
        z.object({
          name: z.string(),
          mimeType: z.string(),
          /** In bytes. */
          size: z.int().min(1).max(MAX_USER_MESSAGE_FILE_BYTES)
        })
      )
    }),
    z.object({
      uploads: z.array(
        z.object({
          /** Takes the file by PUT, with these headers, for a while. */
          uploadUrl: z.string(),
          headers: z.record(z.string(), z.string()),
          /** Names the file in any message to this bot. */
          uri: z.string()
        })
      )
    })
  )
}
