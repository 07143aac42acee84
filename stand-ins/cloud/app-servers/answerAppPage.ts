import type { IncomingMessage, ServerResponse } from "node:http"
import { appServers } from "./AppServers.ts"

/** Begins the addresses of the pages that connected servers have for their apps. */
export const appPagePath = "/api/app-pages"

/** An escaped slash in a path could mean another path to somebody on the way. */
export const toAppPageUrl = (server: string, uri: string): string =>
  `${appPagePath}/${server}/${Buffer.from(uri).toString("base64url")}`

/** As text: nothing runs at the service's own address. */
export async function answerAppPage(
  { url = "" }: IncomingMessage,
  response: ServerResponse
): Promise<void> {
  const [integrationId = "", uri = ""] = url.slice(appPagePath.length + 1).split("/")
  try {
    const client = await appServers.of({ type: "connector", integrationId })
    const { contents } = await client.readResource({
      uri: Buffer.from(uri, "base64url").toString()
    })
    const [page] = contents
    if (!page || !("text" in page)) throw new Error("It has no page")
    response
      .writeHead(200, {
        "content-type": "text/plain; charset=utf-8",
        "cache-control": "no-store",
        "x-content-type-options": "nosniff"
      })
      .end(page.text)
  } catch {
    response.writeHead(404).end()
  }
}
