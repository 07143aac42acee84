/*
 * Checks a page's report, either a usage event or a click on a link, against its schema, then
 * hands it to the matching handler, which answers with no data.
 */
import { z } from "zod"
import { procedure, router } from "./procedures.ts"

/**
 * A `messageVersion` of 2 passes; 2.5 is refused before the handler runs.
 */
const linkClick = z.object({
  chatId: z.string(),
  messageId: z.string(),
  messageVersion: z.int(),
  url: z.string()
})

/**
 * `properties` must be sent, if only as `{}`; its values can be anything.
 */
const usageEvent = z.object({
  /** Such as "chat.opened". */
  name: z.string(),
  properties: z.record(z.string(), z.unknown())
})

export interface EventHandlers {
  readonly sendEventToDatalake: (event: z.infer<typeof usageEvent>) => void
  readonly trackExternalLinkClicked: (click: z.infer<typeof linkClick>) => void
}

/** What the service wants to know of that happened on a page. */
export const eventRouter = (handlers: EventHandlers) =>
  router({
    sendEventToDatalake: procedure
      .input(usageEvent)
      .mutation(({ input }) => handlers.sendEventToDatalake(input)),
    trackExternalLinkClicked: procedure
      .input(linkClick)
      .mutation(({ input }) => handlers.trackExternalLinkClicked(input))
  })
