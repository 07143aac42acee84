import type { Session } from "../interface/Session.ts"
import { parseSetCookie } from "./parseSetCookie.ts"
import type { PrivateHosts } from "./PrivateHosts.ts"

const maxRedirects = 20
/** Errors of Node's sockets as the browser calls them. */
const errorNames: Readonly<Record<string, string>> = {
  ECONNREFUSED: "net::ERR_CONNECTION_REFUSED",
  ECONNRESET: "net::ERR_CONNECTION_RESET",
  EPIPE: "net::ERR_CONNECTION_CLOSED",
  UND_ERR_SOCKET: "net::ERR_CONNECTION_CLOSED",
  ENOTFOUND: "net::ERR_NAME_NOT_RESOLVED",
  EAI_AGAIN: "net::ERR_NAME_NOT_RESOLVED",
  ETIMEDOUT: "net::ERR_CONNECTION_TIMED_OUT",
  UND_ERR_CONNECT_TIMEOUT: "net::ERR_CONNECTION_TIMED_OUT",
  UND_ERR_HEADERS_TIMEOUT: "net::ERR_TIMED_OUT",
  ENETUNREACH: "net::ERR_INTERNET_DISCONNECTED",
  EHOSTUNREACH: "net::ERR_ADDRESS_UNREACHABLE",
  ERR_PROXY_TUNNEL: "net::ERR_TUNNEL_CONNECTION_FAILED",
  DEPTH_ZERO_SELF_SIGNED_CERT: "net::ERR_CERT_AUTHORITY_INVALID",
  SELF_SIGNED_CERT_IN_CHAIN: "net::ERR_CERT_AUTHORITY_INVALID",
  UNABLE_TO_GET_ISSUER_CERT_LOCALLY: "net::ERR_CERT_AUTHORITY_INVALID",
  UNABLE_TO_VERIFY_LEAF_SIGNATURE: "net::ERR_CERT_AUTHORITY_INVALID"
}

/**
 * A request of the main process that belongs to the session: it sends the browser's cookies and
 * stores those that come back, on every step of a redirect. `credentials: "omit"` does without.
 */
export async function fetchWithCookies(
  cookies: Session["cookies"],
  hosts: PrivateHosts,
  url: string,
  init: RequestInit
): Promise<Response> {
  const hasCookies = init.credentials !== "omit"
  let request = new Request(url, { ...init, redirect: "manual" })
  for (let step = 0; step < maxRedirects; step++) {
    if (hasCookies) await addCookies(request, cookies)
    const response = await send(request, hosts)
    if (hasCookies) await storeCookies(response, request.url, cookies)
    const next = init.redirect === "manual" ? null : nextRequest(request, response, init)
    if (!next) return response
    request = next
  }
  throw new TypeError("net::ERR_TOO_MANY_REDIRECTS")
}

async function send(request: Request, hosts: PrivateHosts): Promise<Response> {
  try {
    return await fetch(request, { dispatcher: await hosts.dispatcherTo(request.url) })
  } catch (error) {
    const { code = "" } = ((error as Error).cause ?? {}) as NodeJS.ErrnoException
    const name = errorNames[code]
    throw name ? new TypeError(name, { cause: error }) : error
  }
}

async function addCookies(request: Request, cookies: Session["cookies"]): Promise<void> {
  const pairs = (await cookies.get(request.url)).map(({ name, value }) => `${name}=${value}`)
  if (pairs.length > 0) request.headers.set("cookie", pairs.join("; "))
}

async function storeCookies(
  response: Response,
  url: string,
  cookies: Session["cookies"]
): Promise<void> {
  for (const header of response.headers.getSetCookie()) {
    const cookie = parseSetCookie(header, url)
    // The browser has the last word: it makes a cookie for all of ".com" one that is never sent.
    if (cookie) await cookies.set(cookie).catch(() => {})
  }
}

/** Null when the answer is no redirect. */
function nextRequest(request: Request, response: Response, init: RequestInit): Request | null {
  const location = response.headers.get("location")
  if (!location || ![301, 302, 303, 307, 308].includes(response.status)) return null
  const url = new URL(location, request.url)
  const headers = new Headers(request.headers)
  headers.delete("cookie")
  if (url.origin !== new URL(request.url).origin) headers.delete("authorization")
  const { method, signal } = request
  const becomesGet =
    method === "GET" ||
    (method !== "HEAD" && (response.status === 303 || (response.status < 303 && method === "POST")))
  if (!becomesGet) return new Request(url, { ...init, headers, redirect: "manual" })
  for (const name of ["content-length", "content-type"]) headers.delete(name)
  return new Request(url, { headers, signal, redirect: "manual" })
}
