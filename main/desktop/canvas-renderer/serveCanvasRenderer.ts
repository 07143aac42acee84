import type { Session } from "#desktop-shell"
import {
  CANVAS_RENDERER_HOSTS,
  DESKTOP_APP_ORIGIN,
  FILE_PROTOCOL_SCHEME,
  readShippedFile
} from "../shell/index.ts"

/**
 * What the assistant has written runs with this policy. It may load what ships with the renderer, and
 * reaches nobody: no server, no address to leave for, no frame from elsewhere.
 */
const policy = [
  "default-src 'none'",
  "script-src 'self' 'unsafe-inline' blob:",
  "style-src 'self' 'unsafe-inline'",
  "img-src data: blob:",
  "font-src data: blob:",
  "media-src data: blob:",
  "worker-src blob:",
  "connect-src 'none'",
  "frame-src 'none'",
  "form-action 'none'",
  "object-src 'none'",
  "base-uri 'none'",
  `frame-ancestors ${DESKTOP_APP_ORIGIN}`
].join("; ")

/** Serves the built renderer in `folder`, and gives the addresses that pages find it at. */
export function serveCanvasRenderer(
  session: Pick<Session, "serve" | "toPageURL">,
  folder: string
): readonly string[] {
  return CANVAS_RENDERER_HOSTS.map((host) => {
    const origin = `${FILE_PROTOCOL_SCHEME}://${host}`
    session.serve(origin, (request) => answerCanvasRenderer(request, folder))
    return session.toPageURL(`${origin}/`)
  })
}

export async function answerCanvasRenderer(
  { url }: Pick<Request, "url">,
  folder: string
): Promise<Response> {
  const { pathname } = new URL(url)
  const isPage = pathname === "/"
  if (!isPage && !/^\/assets\/[\w.-]+$/.test(pathname)) {
    return new Response("Not found", { status: 404 })
  }
  const response = await readShippedFile(folder, isPage ? "/index.html" : pathname)
  // Programs have no origin, and load the libraries all the same.
  response.headers.set("access-control-allow-origin", "*")
  response.headers.set("referrer-policy", "no-referrer")
  if (isPage) {
    response.headers.set("content-security-policy", policy)
    // Calls between browsers go past the policy, and so do names that are only looked up.
    response.headers.set("connection-allowlist", "(response-origin)")
    response.headers.set("x-dns-prefetch-control", "off")
  }
  return response
}
