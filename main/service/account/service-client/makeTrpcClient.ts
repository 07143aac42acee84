import {
  createTRPCUntypedClient,
  httpLink,
  retryLink,
  type TRPCLink,
  type TRPCUntypedClient
} from "@trpc/client"
import type { AnyRouter } from "@trpc/server"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { errorData } from "./ApiError.ts"
import { explainRefusal } from "./explainRefusal.ts"
import { isHTML, QueryTimeout, WebPageAnswered } from "./requestFailures.ts"
import { withHeadersDeadline, type Fetch } from "./withHeadersDeadline.ts"

/** Long enough for a service under load; whoever waits longer has long given up. */
export const HEADERS_DEADLINE_MS = 30_000

export interface TrpcClientOptions {
  /** Read again for each request, since the service may move. */
  readonly url: () => URL
  readonly fetch: Fetch
  /**
   * The service wants this account's requests at another domain. True when they go there from now on,
   * and the call is then made again. Without it such a call fails.
   */
  readonly applyExpectedDomain?: (domain: string) => boolean
}

/** A client for the procedures of one service. */
export const makeTrpcClient = (options: TrpcClientOptions): TRPCUntypedClient<ServiceRouter> =>
  createTRPCUntypedClient<ServiceRouter>({ links: serviceLinks(options) })

/** The way of queries and changes to the service, for clients that need more links before it. */
export function serviceLinks<Router extends AnyRouter>({
  url,
  fetch,
  applyExpectedDomain = () => false
}: TrpcClientOptions): TRPCLink<Router>[] {
  const send = withHeadersDeadline(
    fetch,
    HEADERS_DEADLINE_MS,
    (cause) => new QueryTimeout({ cause })
  )
  const request: TRPCLink<Router> = (runtime) => (call) =>
    httpLink({
      url: url(),
      transformer,
      headers: ({ op }) => (op.context["headers"] ?? {}) as Record<string, string>,
      fetch: (address, init) => refuseWebPage(send(String(address), init as RequestInit))
    })(runtime)(call)
  const followMove = retryLink<Router>({
    retry({ error, attempts }) {
      const { httpStatus, expectedDomain } = errorData(error)
      const isMisdirected = httpStatus === 421 && expectedDomain !== undefined
      return isMisdirected && attempts === 1 && applyExpectedDomain(expectedDomain)
    }
  })
  return [followMove, request]
}

async function refuseWebPage(answer: Promise<Response>): Promise<Response> {
  const response = await explainRefusal(await answer)
  if (!isHTML(response)) return response
  await response.body?.cancel()
  throw new WebPageAnswered({ response })
}
