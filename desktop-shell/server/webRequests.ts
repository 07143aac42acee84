import type { Http2ServerRequest, ServerHttp2Stream } from "node:http2"
import { Readable } from "node:stream"
import { pipeline } from "node:stream/promises"
import type { ReadableStream } from "node:stream/web"

/** The browser's request as a web `Request`; its signal aborts when the page gives up on it. */
export function toWebRequest(
  incoming: Http2ServerRequest,
  url: string,
  headers: Headers,
  signal: AbortSignal
): Request {
  const method = incoming.method
  const hasBody = method !== "GET" && method !== "HEAD"
  return new Request(url, {
    method,
    headers,
    signal,
    ...(hasBody && { body: Readable.toWeb(incoming) as ReadableStream<Uint8Array>, duplex: "half" })
  })
}

/** Headers that speak of one HTTP/1 connection; HTTP/2 refuses them. */
const connectionHeaders = new Set([
  "connection",
  "keep-alive",
  "proxy-connection",
  "transfer-encoding",
  "upgrade"
])

/** Streams the answer as fast as the browser takes it. Fails when the page gives up on it. */
export async function sendWebResponse(
  { status, headers, body }: Response,
  stream: ServerHttp2Stream
): Promise<void> {
  const plain = [...headers].filter(([name]) => !connectionHeaders.has(name))
  const cookies = headers.getSetCookie()
  stream.respond(
    {
      ...Object.fromEntries(plain),
      ...(cookies.length > 0 && { "set-cookie": cookies }),
      ":status": status
    },
    { endStream: !body }
  )
  if (body) await pipeline(Readable.fromWeb(body), stream)
}
