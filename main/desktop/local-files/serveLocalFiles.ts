import { openAsBlob } from "node:fs"
import { stat } from "node:fs/promises"
import type { Session } from "#desktop-shell"
import { FILE_PROTOCOL_SCHEME } from "../shell/index.ts"
import { imageTypeOf } from "./imageTypes.ts"
import { absoluteFilePath } from "./signedLocalFiles.ts"

export const LOCAL_FILE_PROTOCOL_ORIGIN = `${FILE_PROTOCOL_SCHEME}://local-files`

/** Gives pages the pictures of this machine whose addresses were signed for them. */
export function serveLocalFiles(session: Pick<Session, "serve">): void {
  session.serve(LOCAL_FILE_PROTOCOL_ORIGIN, answerLocalFile)
}

export async function answerLocalFile({ url }: Pick<Request, "url">): Promise<Response> {
  const path = await absoluteFilePath(new URL(url))
  const type = path && imageTypeOf(path)
  if (!type) return notFound()
  try {
    // A pipe could be named like a picture, and reading one can take for ever.
    if (!(await stat(path)).isFile()) return notFound()
    const picture = await openAsBlob(path, { type })
    return new Response(picture, {
      headers: {
        "cache-control": "no-cache",
        // A drawing can hold scripts, which run when somebody opens it as a page.
        "content-security-policy": "default-src 'none'; style-src 'unsafe-inline'; sandbox",
        "x-content-type-options": "nosniff"
      }
    })
  } catch {
    // It went away, or may not be read.
    return notFound()
  }
}

const notFound = (): Response => new Response("Not found", { status: 404 })
