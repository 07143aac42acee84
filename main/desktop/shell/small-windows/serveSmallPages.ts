import type { Session } from "#desktop-shell"
import { FILE_PROTOCOL_SCHEME } from "../../../base/app/index.ts"
import { hasTraversal } from "../app-origin/isAppOriginAssetPath.ts"
import { readShippedFile } from "../app-origin/readShippedFile.ts"

export const SMALL_PAGES_ORIGIN = `${FILE_PROTOCOL_SCHEME}://.`

/** Pages of small windows, by the name of their file. */
export type SmallPage = "alert" | "dictation" | "recorder"

/** Gives small windows their pages with scripts, styles and fonts. The folder has nothing else. */
export function serveSmallPages(session: Pick<Session, "serve">, folder: string): void {
  session.serve(SMALL_PAGES_ORIGIN, ({ url, method }) => {
    const { pathname } = new URL(url)
    return method === "GET" && !hasTraversal(pathname)
      ? readShippedFile(folder, pathname)
      : new Response("Not found", { status: 404 })
  })
}
