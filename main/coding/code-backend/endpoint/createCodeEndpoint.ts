import { resolveServiceURL, type TrpcClientOptions } from "../../../service/account/index.ts"
import { forgetCloudProjectIds } from "../contract/cloudProjectIds.ts"
import { createCodeTrpcClient, type CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { CodeNotificationRelay } from "../contract/notifications/CodeNotificationRelay.ts"
import { installCodeNotificationRelay } from "../contract/notifications/streamCodeNotifications.ts"
import { createCodeRouter, type CodeRouterOptions } from "../routes/createCodeRouter.ts"
import { createSessionSources } from "../routes/sessionSources.ts"
import { handleRequest, type EndpointDependencies } from "./handleRequest.ts"

export interface CodeEndpoint {
  /** For all requests of the app's own pages below "/api/code-". */
  readonly answer: (request: Request) => Promise<Response>
  /** The code procedures of the cloud, for the app's own questions. */
  readonly cloud: CodeProcedureClient
  /** It was deleted without a question to this endpoint. */
  readonly forgetSession: (sessionId: string) => void
  /** Whatever was learned for the account is forgotten, and its streams end. */
  readonly forgetAccount: () => void
  readonly close: () => void
}

/** `fetch` sends what belongs to the account along. */
export function createCodeEndpoint({
  attachments,
  localCodeProvider,
  fetch,
  applyExpectedDomain,
  ...options
}: Omit<EndpointDependencies, "router"> &
  Omit<TrpcClientOptions, "url"> &
  CodeRouterOptions): CodeEndpoint {
  const reachCloud = (reach: typeof fetch) =>
    createCodeTrpcClient({ fetch: reach, ...(applyExpectedDomain && { applyExpectedDomain }) })
  const serveAccount = () => {
    const left = new AbortController()
    const cloud = reachCloud(async (...request) => {
      // What was begun for this account would be done for the next one.
      left.signal.throwIfAborted()
      return fetch(...request)
    })
    installCodeNotificationRelay(new CodeNotificationRelay(cloud.notifications.events))
    const sources = createSessionSources(cloud)
    const router = createCodeRouter(cloud, { ...options, sources })
    const dependencies = { attachments, localCodeProvider, router }
    const service = resolveServiceURL("").href
    return { dependencies, service, sources, left }
  }
  let account = serveAccount()
  function forgetAccount(): void {
    account.left.abort()
    forgetCloudProjectIds()
    account = serveAccount()
  }

  return {
    cloud: reachCloud(fetch),
    answer(request) {
      // Another address can have other sessions and projects under the same ids.
      if (account.service !== resolveServiceURL("").href) forgetAccount()
      const { dependencies, left } = account
      const signal = AbortSignal.any([request.signal, left.signal])
      return handleRequest(dependencies, new Request(request, { signal }))
    },
    forgetSession: (sessionId) => account.sources.forget(sessionId),
    forgetAccount,
    close() {
      account.left.abort()
      installCodeNotificationRelay(null)
    }
  }
}
