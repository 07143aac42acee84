export interface CanvasRendererFiles {
  /** Of the only pages that may have the renderer in a frame. */
  readonly appOrigin: string
  /** Gives a file of the build by its path, which begins with "/". */
  readonly readFile: (path: string) => Promise<Response>
}

export async function answerCanvasRenderer(
  { url }: Pick<Request, "url">,
  { appOrigin, readFile }: CanvasRendererFiles
): Promise<Response> {
  const { pathname } = new URL(url)
  const isPage = pathname === "/"
  if (!isPage && !/^\/assets\/[\w.-]+$/.test(pathname)) {
    return new Response("Not found", { status: 404 })
  }
  const response = await readFile(isPage ? "/index.html" : pathname)
  // Programs have no origin, and load the libraries all the same.
  response.headers.set("access-control-allow-origin", "*")
  response.headers.set("referrer-policy", "no-referrer")
  if (isPage) {
    response.headers.set("content-security-policy", policyFor(appOrigin))
    // Names that are only looked up go past the policy, and so do the servers that arrange calls.
    response.headers.set("connection-allowlist", "(response-origin)")
    response.headers.set("x-dns-prefetch-control", "off")
  }
  return response
}

/**
 * What the assistant has written runs with this policy. It may load what ships with the renderer, and
 * reaches nobody: no server, no address to leave for, no frame from elsewhere.
 */
const policyFor = (appOrigin: string): string =>
  [
    "default-src 'none'",
    "script-src 'self' 'unsafe-inline' blob: data:",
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
    `frame-ancestors ${appOrigin}`
  ].join("; ")
