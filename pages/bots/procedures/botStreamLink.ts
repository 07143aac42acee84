/*
 * Carries subscriptions over server-sent events and adds the server's response to the error when
 * one is refused. The custom fetch notes a refused response under its operation, and the error
 * handler looks it up there. Events and completion pass through unchanged.
 */
import { httpSubscriptionLink, TRPCClientError, type Operation, type TRPCLink } from "@trpc/client"
import { observable } from "@trpc/server/observable"
import { EventSource, type FetchLikeInit } from "eventsource"
import type { BotRouter } from "#shared/service/bots/botContract.ts"
import { silenced } from "#shared/service/silenced.ts"
import { transformer } from "#shared/service/transformer.ts"

const SilencedEventSource = silenced(EventSource)

/** For subscriptions. A browser's own event source hides why one was refused, and when to come back. */
export const botStreamLink =
  (url: string): TRPCLink<BotRouter> =>
  (runtime) => {
    // Keyed by the operation object that both sides see. Being weak, it lets go of a response
    // along with its operation.
    const refusals = new WeakMap<Operation, Response>()
    const stream = httpSubscriptionLink<BotRouter, typeof EventSource>({
      url,
      transformer,
      EventSource: SilencedEventSource,
      eventSourceOptions: ({ op }) => ({
        async fetch(address: string | URL, init: FetchLikeInit) {
          const response = await fetch(address, init)
          // The response is still handed on, so the event source reports the failure itself.
          if (!response.ok) refusals.set(op, response)
          return response
        }
      })
    })(runtime)
    return (call) =>
      observable((observer) =>
        stream(call).subscribe({
          next: (event) => observer.next(event),
          complete: () => observer.complete(),
          error(failure) {
            // Without a refusal, as when the network fails, the error goes on as it came.
            const response = refusals.get(call.op)
            observer.error(
              response ? TRPCClientError.from(failure, { meta: { response } }) : failure
            )
          }
        })
      )
  }
