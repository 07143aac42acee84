import type { Session } from "#desktop-shell"
import { BOT_TRPC_PATH } from "#shared/service/bots/botPaths.ts"
import { HEADERS_DEADLINE_MS, withHeadersDeadline } from "../../../service/account/index.ts"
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

const procedurePaths = ["/api/trpc", BOT_TRPC_PATH]

/** Hands a page's call on to the service. Both bodies stream, and a cancelled call ends there too. */
export async function forwardToService(
  request: Request,
  target: string,
  session: Pick<Session, "fetch">
): Promise<Response> {
  const headers = without(request.headers, ownRequestHeaders)
  if (headers.has("origin")) headers.set("origin", new URL(target).origin)
  const { pathname } = new URL(target)
  const init = {
    method: request.method,
    headers,
    body: request.body,
    duplex: "half",
    signal: request.signal
  } as const
  const send = (url: string, init: RequestInit = {}) => session.fetch(url, init)
  // The browser itself would let its page wait for ever. A change may take its time.
  const isQuestion =
    request.method === "GET" && procedurePaths.some((path) => pathname.includes(`${path}/`))
  const call = isQuestion ? withHeadersDeadline(send, HEADERS_DEADLINE_MS, (cause) => cause) : send
  const response = await logProxyFailure(pathname, () => call(target, init))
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
