import type { QueryClient } from "@tanstack/react-query"
import { createTRPCClient, httpLink, type TRPCLink } from "@trpc/client"
import type { inferProcedureInput } from "@trpc/server"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { queryClient } from "./queryClient.ts"

type EventProcedures = ServiceRouter["_def"]["record"]["event"]
type EventProcedure = keyof EventProcedures
type EventInput<Name extends EventProcedure> = inferProcedureInput<EventProcedures[Name]>

/** Calls with it as their `context` arrive although the page ends. */
const keepAliveContext = { isKeptAlive: true }

const eventLink = (keepalive: boolean): TRPCLink<ServiceRouter> =>
  httpLink({
    url: "/api/trpc",
    transformer,
    fetch: (url, init) => fetch(url, { ...(init as RequestInit), keepalive })
  })

/** Tells the service of events. Whether it answers says nothing about the page's questions. */
export const eventClient = createTRPCClient<ServiceRouter>({
  links: [
    (runtime) => {
      const [usual, lasting] = [eventLink(false)(runtime), eventLink(true)(runtime)]
      return (call) => (call.op.context["isKeptAlive"] ? lasting : usual)(call)
    }
  ]
})

export interface AnalyticsOptions {
  /** For an event that is told while the page ends. */
  readonly keepalive?: boolean
}

/** Tells the service that something has happened. Nobody waits for it or sees it fail. */
export function sendAnalytics<Name extends EventProcedure>(
  {
    queryClient,
    client
  }: { readonly queryClient: QueryClient; readonly client: Pick<typeof eventClient, "event"> },
  procedure: Name,
  input: EventInput<Name>,
  { keepalive = false }: AnalyticsOptions = {}
): void {
  const { mutate } = client.event[procedure] as {
    readonly mutate: (input: EventInput<Name>, options: object) => Promise<void>
  }
  const mutations = queryClient.getMutationCache()
  const mutation = mutations.build(queryClient, {
    mutationKey: [["event", procedure]],
    mutationFn: () => mutate(input, keepalive ? { context: keepAliveContext } : {})
  })
  mutation
    .execute(undefined)
    .catch(() => {})
    .finally(() => mutations.remove(mutation))
}

let isAllowed = false

/** Whether views may tell the service of events, as their organization has said. Before that they may not. */
export function allowAnalytics(isAllowedNow: boolean): void {
  isAllowed = isAllowedNow
}

function send<Name extends EventProcedure>(
  procedure: Name,
  input: EventInput<Name>,
  options?: AnalyticsOptions
): void {
  if (isAllowed) sendAnalytics({ queryClient, client: eventClient }, procedure, input, options)
}

/** The same for what a view has to tell. */
export const useSendAnalytics = () => send
