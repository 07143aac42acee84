/*
 * Registers the renderer's files under each of its hosts and returns the page addresses in the
 * order of the hosts. All hosts share one folder, and answerCanvasRenderer decides which paths are
 * answered.
 */
import type { Session } from "#desktop-shell"
import {
  CANVAS_RENDERER_HOSTS,
  DESKTOP_APP_ORIGIN,
  FILE_PROTOCOL_SCHEME
} from "../../base/app/index.ts"
import { readShippedFile } from "../shell/index.ts"
import { answerCanvasRenderer } from "./answerCanvasRenderer.ts"

/** Serves the built renderer in `folder`, and gives the addresses that pages find it at. */
export function serveCanvasRenderer(
  session: Pick<Session, "serve" | "toPageURL">,
  folder: string
): readonly string[] {
  return CANVAS_RENDERER_HOSTS.map((host) => {
    const origin = `${FILE_PROTOCOL_SCHEME}://${host}`
    session.serve(origin, (request) =>
      answerCanvasRenderer(request, {
        appOrigin: DESKTOP_APP_ORIGIN,
        readFile: (path) => readShippedFile(folder, path)
      })
    )
    // The closing slash asks for the root path, which is answered with index.html.
    return session.toPageURL(`${origin}/`)
  })
}
