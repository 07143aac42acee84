import type { Session } from "#desktop-shell"
import type { Fetch } from "../service-client/withHeadersDeadline.ts"
import { identityCookies } from "./setAppIdentityCookies.ts"

/** What an issuer may know of the browser. The last ones belong to the guard in front of it. */
const allowedCookies: ReadonlySet<string> = new Set([
  ...Object.keys(identityCookies),
  "anonymousUser",
  "browser-session-id",
  "csrftoken",
  "__cf_bm",
  "_cfuvid",
  "cf_clearance",
  "__cflb"
])

/** The same headers without the cookies that say who is signed in. */
export function withOidcAllowedCookies(headers: Headers): Headers {
  const allowed = new Headers(headers)
  const cookies = (headers.get("cookie") ?? "").split(";").map((cookie) => cookie.trim())
  const kept = cookies.filter((cookie) => {
    const end = cookie.indexOf("=")
    return end !== -1 && allowedCookies.has(cookie.slice(0, end))
  })
  if (kept.length > 0) allowed.set("cookie", kept.join("; "))
  else allowed.delete("cookie")
  return allowed
}

/** Sends the requests of a sign-in with those cookies alone, and stores none. */
export const oidcFetch =
  (session: Pick<Session, "cookies" | "fetch">): Fetch =>
  async (url, init = {}) => {
    const headers = new Headers(init.headers)
    const cookies = await session.cookies.get(url)
    headers.set("cookie", cookies.map(({ name, value }) => `${name}=${value}`).join("; "))
    return session.fetch(url, {
      ...init,
      headers: withOidcAllowedCookies(headers),
      credentials: "omit"
    })
  }
