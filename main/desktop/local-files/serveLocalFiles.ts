import { openAsBlob } from "node:fs"
import { stat } from "node:fs/promises"
import type { Session } from "#desktop-shell"
import { FILE_PROTOCOL_SCHEME } from "../../base/app/index.ts"
import { imageTypeOf } from "./imageTypes.ts"
import { type LocalFileRoot, rootFilePath } from "./rootFiles.ts"
import { absoluteFilePath, kindOf } from "./signedLocalFiles.ts"

export const LOCAL_FILE_PROTOCOL_ORIGIN = `${FILE_PROTOCOL_SCHEME}://local-files`

/** Gives pages the files of this machine whose addresses were signed for them, and those below the roots. */
export function serveLocalFiles(
  session: Pick<Session, "serve">,
  roots: readonly LocalFileRoot[] = []
): void {
  session.serve(LOCAL_FILE_PROTOCOL_ORIGIN, (request) => answerLocalFile(request, roots))
}

export async function answerLocalFile(
  { url, headers }: Pick<Request, "url" | "headers">,
  roots: readonly LocalFileRoot[] = []
): Promise<Response> {
  const address = new URL(url)
  const path = (await absoluteFilePath(address)) ?? (await rootFilePath(address, roots))
  if (!path) return notFound()
  const isAttachment = kindOf(address) === "attachment"
  const type = imageTypeOf(path) ?? "application/octet-stream"
  try {
    // A pipe could be named like a picture, and reading one can take for ever.
    if (!(await stat(path)).isFile()) return notFound()
    const file = await openAsBlob(path, { type })
    return new Response(file, {
      headers: {
        ...(isAttachment && readableBy(headers.get("origin"))),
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

/** Pages read attachments. Whoever knows the signed address may have the file. */
const readableBy = (origin: string | null) =>
  origin !== null && {
    "access-control-allow-origin": origin,
    "access-control-allow-credentials": "true",
    vary: "origin"
  }

const notFound = (): Response => new Response("Not found", { status: 404 })
