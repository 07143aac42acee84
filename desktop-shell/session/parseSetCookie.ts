import type { Cookie } from "../interface/Session.ts"

const sameSiteNames: Readonly<Record<string, Cookie["sameSite"]>> = {
  strict: "Strict",
  lax: "Lax",
  none: "None"
}

/** A `Set-Cookie` header of an answer from `url`; null when it has no name or is for another site. */
export function parseSetCookie(header: string, url: string, now = Date.now()): Cookie | null {
  const [pair = "", ...attributes] = header.split(";")
  const separator = pair.indexOf("=")
  if (separator < 1) return null
  const values = new Map(
    attributes.map((attribute) => {
      const [name = "", ...value] = attribute.split("=")
      return [name.trim().toLowerCase(), value.join("=").trim()]
    })
  )
  const expires = expiryOf(values, now)
  const domain = values.get("domain")?.toLowerCase().replace(/^\./, "")
  // The browser believes us that the answer may set it.
  if (domain && !`.${new URL(url).hostname}`.endsWith(`.${domain}`)) return null
  const path = values.get("path")
  const sameSite = sameSiteNames[values.get("samesite")?.toLowerCase() ?? ""]
  return {
    name: pair.slice(0, separator).trim(),
    value: pair.slice(separator + 1).trim(),
    url,
    isSecure: values.has("secure"),
    isHttpOnly: values.has("httponly"),
    // Without the dot the cookie would be for that one host.
    ...(domain && { domain: `.${domain}` }),
    ...(path?.startsWith("/") && { path }),
    ...(sameSite && { sameSite }),
    ...(expires !== null && { expires })
  }
}

/** In seconds since 1970; an age counts more than a date. */
function expiryOf(values: ReadonlyMap<string, string>, now: number): number | null {
  const maxAge = Number.parseInt(values.get("max-age") ?? "")
  if (!Number.isNaN(maxAge)) return maxAge > 0 ? now / 1000 + maxAge : 0
  const date = Date.parse(values.get("expires") ?? "")
  return Number.isNaN(date) ? null : date / 1000
}
