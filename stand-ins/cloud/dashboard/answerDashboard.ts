/*
 * Answers from a fixed table keyed by method and path; what is not in it gets 404 and an empty
 * object.
 */
import type { IncomingMessage, ServerResponse } from "node:http"

export const dashboardPath = "/api/dashboard"

/** The console's own API, which knows no procedures. */
export function answerDashboard(
  { method, url = "" }: IncomingMessage,
  response: ServerResponse
): void {
  // A query string stays in the key, so an address that carries one finds nothing.
  const answer = answers[`${method} ${url.slice(dashboardPath.length)}`]
  response.writeHead(answer ? 200 : 404, { "content-type": "application/json" })
  response.end(JSON.stringify(answer ?? {}))
}

const answers: Readonly<Record<string, object>> = {
  "GET /users/email-preferences-link": { url: "https://mail.oska-cloud.example/preferences" }
}
