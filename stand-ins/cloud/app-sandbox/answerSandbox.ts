import { readFileSync } from "node:fs"
import type { IncomingMessage, ServerResponse } from "node:http"
import { findPolicy } from "./declaredPolicies.ts"
import { connectionsOf } from "./sandboxPolicy.ts"

/** Of another site than the service and the app, so that no page of an app shares anything with them. */
const sandboxDomain = "oska-apps.localhost"
export const sandboxUrl = `https://${sandboxDomain}/`
const page = readFileSync(new URL("sandbox.html", import.meta.url))

/** Whether a request came for a host of the sandbox. There is nothing else at them. */
export function isForSandbox({ headers }: IncomingMessage): boolean {
  return headers.host?.endsWith(`.${sandboxDomain}`) ?? false
}

/** The page that holds an app. It knows nothing of anybody: the window brings what is to be shown. */
export function answerSandbox(
  { url = "", headers }: IncomingMessage,
  response: ServerResponse
): void {
  const address = URL.parse(url, sandboxUrl)
  if (address?.pathname !== "/") {
    response.writeHead(404).end()
    return
  }
  const policy = findPolicy(headers.host?.split(".")[0] ?? "", address.searchParams.get("csp"))
  response
    .writeHead(200, {
      "content-type": "text/html; charset=utf-8",
      "content-security-policy": policy,
      "connection-allowlist": connectionsOf(policy),
      "x-dns-prefetch-control": "off",
      "cache-control": "no-cache",
      "referrer-policy": "no-referrer"
    })
    .end(page)
}
