import { z } from "zod"
import { procedure, router } from "./procedures.ts"

export interface ChatWorkHandlers {
  readonly isMigrated: () => boolean
}

export const chatWorkRouter = (handlers: ChatWorkHandlers) =>
  router({
    /** Whether the organization's chats have been merged into its work. */
    isMigrated: procedure.output(z.boolean()).query(() => handlers.isMigrated())
  })
