/*
 * Checks what the message cache holds after loadOmittedMessageContent has run, with a real query
 * client and cache but a service that is played by a tRPC link. Each case puts one message in the
 * cache, asks for version 1 of it and compares the cached items with what should be shown.
 */
import { QueryClient } from "@tanstack/react-query"
import { createTRPCClient, TRPCClientError, type TRPCLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { createTRPCOptionsProxy } from "@trpc/tanstack-react-query"
import { expect, it } from "vitest"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { aMessage } from "../../../../shared/records/chat/fixtures/aMessage.ts"
import { getChatMessagesCache } from "../../chat-data/index.ts"
import { loadOmittedMessageContent } from "./loadOmittedMessageContent.ts"

const whole = aMessage({ content: "All of it" })
const omitted = aMessage({ contentOmitted: true })

// Only the first case changes the cache. A failed request and a version that differs from the
// requested one leave the message as it was, still marked as omitted, and one that isn't omitted
// is not asked for.
it.each<{ when: string; listed: ChatMessage; isReachable: boolean; shown: ChatMessage }>([
  { when: "it was left out", listed: omitted, isReachable: true, shown: whole },
  { when: "nobody answers", listed: omitted, isReachable: false, shown: omitted },
  { when: "it is there", listed: aMessage(), isReachable: true, shown: aMessage() },
  {
    when: "another version is asked for",
    listed: aMessage({ version: 2, contentOmitted: true }),
    isReachable: true,
    shown: aMessage({ version: 2, contentOmitted: true })
  }
])("reads a message's content when $when", async ({ listed, isReachable, shown }) => {
  // Ends the chain of links, so nothing reaches a network: any operation is answered with the
  // whole message or with an error.
  const service: TRPCLink<ServiceRouter> = () => () =>
    observable((observer) => {
      if (isReachable) observer.next({ result: { type: "data", data: whole } })
      else observer.error(new TRPCClientError("No network"))
    })
  const queryClient = new QueryClient()
  const api = createTRPCClient<ServiceRouter>({ links: [service] })
  const procedureUtils = createTRPCOptionsProxy<ServiceRouter>({ client: api, queryClient })
  const utils = { queryClient, api, procedureUtils, persistQuery: () => {} }
  const cache = getChatMessagesCache(utils)
  // The list must be filled before the call, because the loader looks the message up there and
  // returns early when it finds none.
  cache.setNewest({ chatId: "chat" }, { items: [listed] })

  // The same for every case, so the fixture's default id and version have to match it for the
  // first case to load anything.
  const request = { chatId: "chat", messageId: "message", messageVersion: 1 }
  await loadOmittedMessageContent(utils, request)
  expect(cache.getData({ chatId: "chat" })?.items).toEqual([shown])
})
