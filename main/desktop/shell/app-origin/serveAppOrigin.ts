/*
 * Answers requests to the app's origin by trying a fixed order of ways: on to the service, to the
 * coding handler, from a file, and last with the app's document. serveAppOrigin ties this to a
 * session, while answerAppOrigin chooses for one request and needs only a `fetch` to reach the
 * service.
 */
import type { Session } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { getResolvedDesktopConfig } from "../../../service/account/index.ts"
import { answerPageFile, readPageFile, type PageFiles } from "./answerPageFile.ts"
import { isCodeAPIPath } from "./apiPaths.ts"
import { forwardToService } from "./forwardToService.ts"
import { getWendleAPIProxyURL } from "./getWendleAPIProxyURL.ts"
import { hasTraversal } from "./isAppOriginAssetPath.ts"
import { desktopAppPolicy, withDesktopAppEntryHeaders } from "./withDesktopAppEntryHeaders.ts"

const logger = getLogger("app-origin")

export interface AppOriginOptions extends PageFiles {
  /** Answers what pages ask of coding. */
  readonly answerCode: (request: Request) => Promise<Response>
  /** Where the service wants documents of the assistant to be drawn; null where it names no place. */
  readonly readRendererOrigin: () => string | null
}

/** Answers every request to the app origin. Calls of the service go on through `service`. */
export function serveAppOrigin(
  session: Session,
  service: Pick<Session, "fetch">,
  options: AppOriginOptions
): void {
  session.on("answer-failed", ({ url, error }) => {
    logger.error("A request of a page could not be answered", { url, error })
  })
  session.serve(DESKTOP_APP_ORIGIN, (request) => answerAppOrigin(request, service, options))
}

export async function answerAppOrigin(
  request: Request,
  service: Pick<Session, "fetch">,
  { answerCode, readRendererOrigin, ...files }: AppOriginOptions
): Promise<Response> {
  const { pathname } = new URL(request.url)
  // The service's address is asked for at each request and not kept from the start.
  const target = getWendleAPIProxyURL(request.url, getResolvedDesktopConfig().wendleURL)
  if (target) return forwardToService(request, target, service)
  if (isCodeAPIPath(pathname)) return answerCode(request)
  // Has to come before a file is read, since the reader decodes the path and joins it to the
  // folder: "/assets/..%2findex.html" ends here with 404.
  if (hasTraversal(pathname)) {
    return new Response("Not found", { status: 404 })
  }
  // Calls of the service and of coding have left by now, so their POST requests are not held to
  // this.
  if (request.method !== "GET" && request.method !== "HEAD") {
    return new Response("Method not allowed", { status: 405, headers: { allow: "GET, HEAD" } })
  }
  const file = await answerPageFile(request.url, files)
  if (file) return file
  return withDesktopAppEntryHeaders(await readPageFile("/index.html", files), {
    policy: desktopAppPolicy,
    devServerURL: files.devServerURL,
    rendererOrigin: readRendererOrigin()
  })
}
