import { openAsBlob } from "node:fs"
import { SYSTEM_FONTS_PATH } from "#shared/records/presentations/index.ts"
import { findSystemFont } from "./findSystemFont.ts"
import { systemFontFolders } from "./systemFontFolders.ts"
import { scriptSupport } from "./systemFontScripts.ts"

/** The font file for a path such as "/fonts/system/korean/bold"; undefined for paths of other things. */
export async function answerSystemFont(pathname: string): Promise<Response | undefined> {
  if (!pathname.startsWith(SYSTEM_FONTS_PATH)) return undefined
  const [script = "", style] = pathname.slice(SYSTEM_FONTS_PATH.length).split("/")
  const support = scriptSupport(script)
  const path =
    support &&
    (await findSystemFont(systemFontFolders(), support, style === "bold" ? "bold" : "regular"))
  if (!path) return new Response("Not found", { status: 404 })
  return new Response(await openAsBlob(path, { type: "font/collection" }), {
    headers: {
      // Which fonts somebody has would tell others who it is.
      "cross-origin-resource-policy": "same-origin",
      "cache-control": "no-store",
      "x-content-type-options": "nosniff"
    }
  })
}
