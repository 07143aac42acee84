import type { RequestSource } from "../interface/Session.ts"

/**
 * Who sent a request, by the headers that pages cannot write themselves; null for what the user or
 * the app opened.
 */
export function requestSource(headers: Headers, host: string): RequestSource | null {
  const site = headers.get("sec-fetch-site")
  if (site === "none") return null
  const referrer = headers.get("referer")
  const ownOrigin = site === "same-origin" ? `https://${host}` : null
  return {
    origin: headers.get("origin") ?? ownOrigin ?? (referrer ? new URL(referrer).origin : "null"),
    documentURL: referrer
  }
}
