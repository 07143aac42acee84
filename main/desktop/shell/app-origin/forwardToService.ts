import type { Session } from "#desktop-shell"
import { logProxyFailure } from "./logProxyFailure.ts"

/**
 * Not passed on to the service: what belongs to one connection, the compression that our own client
 * settles, and cookies and addresses of the app origin. The session adds the service's cookies.
 */
const ownRequestHeaders = [
  "accept-encoding",
  "connection",
  "cookie",
  "host",
  "keep-alive",
  "referer",
  "te",
  "transfer-encoding",
  "upgrade"
]
/** The body arrives here unpacked, and the session has stored the cookies. */
const ownResponseHeaders = [
  "connection",
  "content-encoding",
  "content-length",
  "keep-alive",
  "set-cookie",
  "transfer-encoding"
]

/** Hands a page's call on to the service. Both bodies stream, and a cancelled call ends there too. */
export async function forwardToService(
  request: Request,
  target: string,
  session: Pick<Session, "fetch">
): Promise<Response> {
  const headers = without(request.headers, ownRequestHeaders)
  if (headers.has("origin")) headers.set("origin", new URL(target).origin)
  const response = await logProxyFailure(new URL(target).pathname, () =>
    session.fetch(target, {
      method: request.method,
      headers,
      body: request.body,
      duplex: "half",
      signal: request.signal
    })
  )
  return new Response(response.body, {
    status: response.status,
    statusText: response.statusText,
    headers: without(response.headers, ownResponseHeaders)
  })
}

function without(headers: Headers, names: readonly string[]): Headers {
  const rest = new Headers(headers)
  for (const name of names) rest.delete(name)
  return rest
}
