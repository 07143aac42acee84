import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const linkClick = z.object({
  chatId: z.string(),
  messageId: z.string(),
  messageVersion: z.int(),
  url: z.string()
})

export interface EventHandlers {
  readonly trackExternalLinkClicked: (click: z.infer<typeof linkClick>) => void
}

/** What the service wants to know of that happened on a page. */
export const eventRouter = (handlers: EventHandlers) =>
  router({
    trackExternalLinkClicked: procedure
      .input(linkClick)
      .mutation(({ input }) => handlers.trackExternalLinkClicked(input))
  })
