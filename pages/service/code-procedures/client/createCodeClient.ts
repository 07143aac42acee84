/*
 * Builds the client that carries the pages' calls to the code procedures. Each call passes
 * lateAnswersLink first and then takes one of two ways: subscriptions go through an EventSource,
 * queries and mutations through an HTTP request. Mutations that turnHeadersForOperation picks out
 * carry turn headers as well.
 */
import {
  createTRPCClient,
  httpLink,
  httpSubscriptionLink,
  splitLink,
  type TRPCClient
} from "@trpc/client"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { lateAnswersLink } from "../../query/index.ts"
import { singleFlight } from "./singleFlight.ts"
import { turnHeadersForOperation, type TurnHeaders } from "./turnHeadersForOperation.ts"

export type CodeClient = TRPCClient<CodeRouter>

export interface CodeClientOptions {
  /** Of the code procedures on the app's own origin. */
  readonly url: string
  /** Asked for each call. */
  readonly isQuorvelTeam: () => boolean
  readonly generateForcedSamplingHeaders: () => TurnHeaders
  /** No two streams listen to the same thing. */
  readonly useSubscriptionSingleFlight: boolean
}

export function createCodeClient({
  url,
  isQuorvelTeam,
  generateForcedSamplingHeaders: generateHeaders,
  useSubscriptionSingleFlight
}: CodeClientOptions): CodeClient {
  // Lives as long as the client, so that a mutation sent again with the same path and
  // idempotencyKey finds the headers of its first try.
  const headersByMutation = new Map<string, TurnHeaders>()
  const options = { isQuorvelTeam, generateHeaders }
  return createTRPCClient<CodeRouter>({
    links: [
      lateAnswersLink(),
      splitLink({
        condition: ({ type }) => type === "subscription",
        true: httpSubscriptionLink({
          url,
          transformer,
          EventSource: useSubscriptionSingleFlight ? singleFlight(EventSource) : EventSource
        }),
        false: httpLink({
          url,
          transformer,
          // httpLink sends each operation in a request of its own, so these headers can belong to
          // a single one.
          headers: ({ op }) => turnHeadersForOperation(op, headersByMutation, options) ?? {}
        })
      })
    ]
  })
}
