import { randomUUID } from "node:crypto"
import type { IncomingMessage } from "node:http"
import {
  constants,
  createSecureServer,
  type Http2SecureServer,
  type Http2ServerRequest,
  type Http2ServerResponse
} from "node:http2"
import type { AddressInfo } from "node:net"
import type { Duplex } from "node:stream"
import { socketPath } from "../in-page/messages.ts"
import type { RequestSource, ServeHost } from "../interface/Session.ts"
import type { Addresses } from "./Addresses.ts"
import { RequestHooks } from "./RequestHooks.ts"
import { requestSource } from "./requestSource.ts"
import { selfSignedCertificate } from "./selfSignedCertificate.ts"
import { translatePolicies } from "./translatePolicies.ts"
import { sendWebResponse, toWebRequest } from "./webRequests.ts"

export const admissionCookieName = "__Host-desktop-shell"
/** Pages open hundreds of requests and streams at once. */
const maxStreams = 1000

/**
 * Answers the app's own hosts on this machine. The browser proves itself with a cookie that it alone
 * has, or by knowing a secret host name; everybody else is refused before any handler runs.
 */
export class LoopbackServer {
  /** The key that the browser has to trust. */
  readonly pin: string
  readonly hooks = new RequestHooks()
  #addresses: Addresses
  #secret = randomUUID()
  #server: Http2SecureServer
  #hosts = new Map<string, ServeHost>()
  #port: Promise<number> | null = null
  #onFailure: (url: string, error: unknown) => void

  constructor(
    addresses: Addresses,
    onSocket: (request: IncomingMessage, socket: Duplex) => void,
    onFailure: (url: string, error: unknown) => void
  ) {
    this.#addresses = addresses
    this.#onFailure = onFailure
    const { key, cert, pin } = selfSignedCertificate()
    this.pin = pin
    const settings = { maxConcurrentStreams: maxStreams }
    // Sockets come over HTTP/1.
    this.#server = createSecureServer({ key, cert, allowHTTP1: true, settings })
    this.#server.on("request", (request, response) => void this.#receive(request, response))
    this.#server.on("upgrade", (request: IncomingMessage, socket: Duplex) => {
      const { host, cookie } = request.headers
      if (this.#isAdmitted(host ?? "", cookie)) onSocket(request, socket)
      else socket.destroy()
    })
  }

  /** Gives the port, which stays the same. */
  listen(): Promise<number> {
    this.#port ??= new Promise((resolve, reject) => {
      this.#server.once("error", reject).listen(0, "127.0.0.1", () => {
        resolve((this.#server.address() as AddressInfo).port)
      })
    })
    return this.#port
  }

  close(): void {
    this.#server.close()
  }

  get origins(): readonly string[] {
    return Array.from(this.#hosts.keys(), (host) => `https://${host}`)
  }

  serve(host: string, answer: ServeHost): void {
    this.#hosts.set(host, answer)
  }

  /** What the browser needs to have for each host, in the words of its protocol. */
  get admissionCookies() {
    return Array.from(this.#hosts.keys(), (host) => ({
      name: admissionCookieName,
      value: this.#secret,
      url: `https://${host}/`,
      path: "/",
      secure: true,
      httpOnly: true,
      sameSite: "Strict" as const
    }))
  }

  async #receive(incoming: Http2ServerRequest, outgoing: Http2ServerResponse): Promise<void> {
    const host = incoming.authority
    const isHttp2 = incoming.httpVersionMajor === 2
    const isAdmitted = isHttp2 && this.#isAdmitted(host, incoming.headers.cookie)
    // A new window asks for this and goes on to its real address; an empty answer changes nothing.
    const isWaitingRoom = incoming.url.startsWith(socketPath)
    const answer = this.#hosts.get(host)
    if (!isAdmitted || isWaitingRoom || !answer) {
      outgoing.writeHead(isAdmitted ? (isWaitingRoom ? 204 : 404) : 403)
      outgoing.end()
      return
    }
    const url = this.#addresses.fromPage(`https://${host}${incoming.url}`)
    const abort = new AbortController()
    outgoing.on("close", () => abort.abort())
    try {
      const request = toWebRequest(incoming, url, toHeaders(incoming), abort.signal)
      const response = await this.#respond(request, host, answer)
      if (response) await sendWebResponse(response, outgoing.stream)
      else outgoing.stream.close(constants.NGHTTP2_CANCEL)
    } catch (error) {
      if (!abort.signal.aborted) this.#onFailure(url, error)
      // For the page this is a server out of reach.
      outgoing.stream.close(constants.NGHTTP2_INTERNAL_ERROR)
    }
  }

  /** Null when a hook cancels the request. */
  async #respond(request: Request, host: string, answer: ServeHost): Promise<Response | null> {
    const { url, method, headers } = request
    const source = this.#describeSource(headers, host)
    const resourceType = headers.get("sec-fetch-dest") ?? ""
    const isAllowed = await this.hooks.isAllowed({ url, method, headers, resourceType, source })
    if (!isAllowed) return null
    // Pages of a scheme carry their policy inside them.
    const isSchemePage = !url.startsWith("https:")
    return translatePolicies(await answer(request, source), isSchemePage, (policy) =>
      this.#addresses.policyToPage(policy, host)
    )
  }

  #isAdmitted(host: string, cookies = ""): boolean {
    const admission = `${admissionCookieName}=${this.#secret}`
    return this.#addresses.isGuestHost(host) || cookies.split("; ").includes(admission)
  }

  #describeSource(headers: Headers, host: string): RequestSource | null {
    const source = requestSource(headers, host)
    return (
      source && {
        origin: this.#addresses.fromPage(source.origin),
        documentURL: source.documentURL && this.#addresses.fromPage(source.documentURL)
      }
    )
  }
}

/** Without our own cookie: handlers may pass all headers on to a service. */
function toHeaders({ headers }: Http2ServerRequest): Headers {
  const { cookie = "", ...others } = headers
  const cookies = cookie.split("; ").filter((pair) => !pair.startsWith(`${admissionCookieName}=`))
  const plain = Object.entries(others).filter(([name]) => !name.startsWith(":"))
  const all = new Headers(plain.map(([name, value]) => [name, String(value)]))
  if (cookies.length > 0) all.set("cookie", cookies.join("; "))
  return all
}
