import { readFileSync } from "node:fs"
import type { IncomingMessage, ServerResponse } from "node:http"
import type { AppEntry } from "#shared/service/apps.ts"
import { sandboxUrl } from "../app-sandbox/answerSandbox.ts"

/** What people can open inside of Oska: each has its page beside this file, and a host of its own. */
const apps = [
  { id: "tide-table", title: "Tide table", description: "When the water comes and goes" },
  { id: "price-board", title: "Price board", description: "What the harbour market asks today" }
]

const { hostname: domain } = new URL(sandboxUrl)
const hostOf = (id: string): string => `${id}.${domain}`

export const webApps: readonly AppEntry[] = apps.map((app) => ({
  ...app,
  url: `https://${hostOf(app.id)}/`
}))

const pages = new Map(
  apps.map(({ id }) => [hostOf(id), readFileSync(new URL(`${id}.html`, import.meta.url))])
)

/** False when the request is for none of the apps. */
export function answerWebApp({ headers, url }: IncomingMessage, response: ServerResponse): boolean {
  const page = pages.get(headers.host ?? "")
  if (!page) return false
  if (url === "/") {
    response
      .writeHead(200, { "content-type": "text/html; charset=utf-8", "cache-control": "no-cache" })
      .end(page)
  } else response.writeHead(404).end()
  return true
}
