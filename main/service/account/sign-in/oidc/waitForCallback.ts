import { Deferred, Effect, type Scope } from "effect"
import { createServer, type Server, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { getLanguage, translate } from "../../../../base/texts/index.ts"
import { renderCallbackPage } from "./renderCallbackPage.ts"
import { OIDC_CALLBACK_PATH, routeCallbackRequest } from "./routeCallbackRequest.ts"

export interface Callback {
  /** Where the issuer sends the browser. */
  readonly redirectURL: string
  /** The address with which the browser came. */
  readonly arrived: Effect.Effect<URL>
}

/**
 * Opens a port of this machine for one sign-in, which ends with the scope. Whoever does not know its
 * `state` learns nothing and changes nothing; whoever does is heard once.
 */
export const waitForCallback = Effect.fnUntraced(function* (
  state: string
): Effect.fn.Return<Callback, unknown, Scope.Scope> {
  const arrived = yield* Deferred.make<URL>()
  const server = createServer(({ method, headers, url: target }, response) => {
    const route = routeCallbackRequest({ method, host: headers.host, target })
    if (route.type !== "callback" || route.query.get("state") !== state) {
      response.writeHead(route.type === "not_found" ? 404 : 400).end()
      return
    }
    const isFirst = Deferred.doneUnsafe(arrived, Effect.succeed(new URL(target!, redirectURL)))
    if (isFirst) showPage(response, route.query.has("code"))
    else response.writeHead(404).end()
  })
  yield* Effect.acquireRelease(listen(server), () => close(server))
  const { port } = server.address() as AddressInfo
  const redirectURL = `http://127.0.0.1:${port}${OIDC_CALLBACK_PATH}`
  return { redirectURL, arrived: Deferred.await(arrived) }
})

const listen = (server: Server) =>
  Effect.tryPromise(
    () =>
      new Promise<void>((resolve, reject) => {
        server.once("error", reject)
        server.listen(0, "127.0.0.1", resolve)
      })
  )

/** The page that is on its way still arrives. */
const close = (server: Server) =>
  Effect.sync(() => {
    server.close()
    server.closeIdleConnections()
  })

function showPage(response: ServerResponse, isSignedIn: boolean): void {
  const copy = isSignedIn
    ? {
        title: translate("desktopAuth.callbackTitle"),
        description: translate("desktopAuth.callbackDescription")
      }
    : {
        title: translate("desktopAuth.callbackRefusedTitle"),
        description: translate("desktopAuth.callbackRefusedDescription")
      }
  response
    .writeHead(200, {
      "content-type": "text/html; charset=utf-8",
      // The address holds the code.
      "referrer-policy": "no-referrer",
      "cache-control": "no-store",
      connection: "close"
    })
    .end(renderCallbackPage(getLanguage(), copy))
}
