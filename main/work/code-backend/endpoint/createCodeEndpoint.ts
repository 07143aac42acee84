import { resolveServiceURL, type TrpcClientOptions } from "../../../service/account/index.ts"
import { forgetCloudProjectIds } from "../contract/cloudProjectIds.ts"
import { createCodeTrpcClient, type CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { CodeNotificationRelay } from "../contract/notifications/CodeNotificationRelay.ts"
import { installCodeNotificationRelay } from "../contract/notifications/streamCodeNotifications.ts"
import { createCodeRouter, type CodeRouterOptions } from "../routes/createCodeRouter.ts"
import { handleRequest, type EndpointDependencies } from "./handleRequest.ts"

export interface CodeEndpoint {
  /** For all requests of the app's own pages below "/api/code-". */
  readonly answer: (request: Request) => Promise<Response>
  /** The code procedures of the cloud, for the app's own questions. */
  readonly cloud: CodeProcedureClient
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
  const cloud = createCodeTrpcClient({ fetch, ...(applyExpectedDomain && { applyExpectedDomain }) })
  const serveAccount = () => {
    installCodeNotificationRelay(new CodeNotificationRelay(cloud.notifications.events))
    const router = createCodeRouter(cloud, options)
    const dependencies = { attachments, localCodeProvider, router }
    return { dependencies, service: resolveServiceURL("").href, left: new AbortController() }
  }
  let account = serveAccount()
  function forgetAccount(): void {
    account.left.abort()
    forgetCloudProjectIds()
    account = serveAccount()
  }

  return {
    cloud,
    answer(request) {
      // Another address can have other sessions and projects under the same ids.
      if (account.service !== resolveServiceURL("").href) forgetAccount()
      const { dependencies, left } = account
      const signal = AbortSignal.any([request.signal, left.signal])
      return handleRequest(dependencies, new Request(request, { signal }))
    },
    forgetAccount,
    close() {
      account.left.abort()
      installCodeNotificationRelay(null)
    }
  }
}
