/*
 * Builds the typed client for the cloud's code procedures. An operation passes the cache link
 * first and is then split by its type: subscriptions open an event stream, while queries and
 * mutations go through a link that times their failures and then through the common service links.
 * The stream uses the caller's `fetch` as well, so it carries the same account.
 */
import {
  createTRPCClient,
  httpSubscriptionLink,
  splitLink,
  type Operation,
  type TRPCClient,
  type TRPCLink
} from "@trpc/client"
import { tap } from "@trpc/server/observable"
import { EventSource, type FetchLikeInit } from "eventsource"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import { silenced } from "#shared/service/silenced.ts"
import { transformer } from "#shared/service/transformer.ts"
import {
  resolveServiceURL,
  serviceLinks,
  type TrpcClientOptions
} from "../../../service/account/index.ts"
import { codeCloudCacheLink } from "../../../service/code-cloud-cache/index.ts"
import { noteCallDuration } from "./cloudCalls.ts"

/** The code procedures of the cloud. */
export type CodeProcedureClient = TRPCClient<CodeRouter>

/** Asks the cloud for whoever is signed in: `fetch` sends what belongs to the account along. */
export function createCodeTrpcClient(options: Omit<TrpcClientOptions, "url">): CodeProcedureClient {
  const [first, ...others] = serviceLinks<CodeRouter>({ ...options, url })
  return createTRPCClient<CodeRouter>({
    links: [
      codeCloudCacheLink(),
      splitLink({
        condition: ({ type }) => type === "subscription",
        true: httpSubscriptionLink({
          url: () => url().href,
          transformer,
          EventSource: silenced(EventSource),
          eventSourceOptions: ({ op }) => ({
            // Headers of the event source come last and win over forwarded ones of the same
            // spelling.
            fetch: (address: string | URL, init: FetchLikeInit) =>
              options.fetch(String(address), {
                ...(init as RequestInit),
                headers: { ...headersOf(op), ...init.headers }
              })
          })
        }),
        false: [measuringLink, first!, ...others]
      })
    ]
  })
}

/** Read again for each request, since the service may move. */
const url = (): URL => resolveServiceURL(CODE_TRPC_PATH.slice(1))

/**
 * Stands before the other service links, so the time covers all they do. It is noted under the
 * error object itself, where `cloudProcedureErrorLog` looks it up: a call that fails after 250.7
 * ms is noted with 251.
 */
const measuringLink: TRPCLink<CodeRouter> =
  () =>
  ({ op, next }) => {
    const startedAt = performance.now()
    const error = (failure: object): void =>
      noteCallDuration(failure, Math.round(performance.now() - startedAt))
    // `tap` only watches; the error still reaches the caller.
    return next(op).pipe(tap({ error }))
  }

/**
 * `cloudCallOptions` puts the headers into the context. An operation without them sends none of
 * its own.
 */
const headersOf = ({ context }: Operation): Record<string, string> =>
  (context["headers"] ?? {}) as Record<string, string>
