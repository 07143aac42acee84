/*
 * Reads and writes the browser's cookies through its protocol, which is asked for anew at each
 * call, so a restarted browser is found too. Reading fetches the whole jar and picks here what a
 * request to the address would carry; removing builds on reading and setting.
 */
import type { Protocol as DevTools } from "devtools-protocol"
import type { Protocol } from "../browser/Protocol.ts"
import type { Cookie, Session } from "../interface/Session.ts"
import { admissionCookieName } from "../server/LoopbackServer.ts"

/** The browser's cookies, without the one that admits pages to our server. */
export function browserCookies(protocol: () => Promise<Protocol>): Session["cookies"] {
  const set = async ({ isSecure, isHttpOnly, ...cookie }: Cookie) => {
    const own = { secure: isSecure ?? false, httpOnly: isHttpOnly ?? false }
    await (await protocol()).send("Storage.setCookies", { cookies: [{ ...cookie, ...own }] })
  }
  return {
    set,
    async get(url) {
      const { cookies } = await (await protocol()).send("Storage.getCookies")
      return cookies
        .filter((cookie) => cookie.name !== admissionCookieName && isSentTo(cookie, new URL(url)))
        .toSorted((one, other) => other.path.length - one.path.length)
        .map((cookie) => toCookie(cookie, url))
    },
    async remove(url, name) {
      // An expiry of 1 is one second into 1970, long past, so storing the cookie again deletes it.
      const found = (await this.get(url)).filter((cookie) => cookie.name === name)
      // The protocol has no other way without a page.
      await Promise.all(found.map((cookie) => set({ ...cookie, expires: 1 })))
    }
  }
}

function toCookie(cookie: DevTools.Network.Cookie, url: string): Cookie {
  const { name, value, domain, path, sameSite, expires } = cookie
  return {
    name,
    value,
    url,
    domain,
    path,
    isSecure: cookie.secure,
    isHttpOnly: cookie.httpOnly,
    ...(sameSite && { sameSite }),
    ...(!cookie.session && { expires })
  }
}

/** A domain with a leading dot holds for all names below it. */
function isSentTo({ domain, path, secure }: DevTools.Network.Cookie, url: URL): boolean {
  // The added dot lets ".a.test" match "a.test" and "b.a.test" but not "ba.test".
  const isHost = domain.startsWith(".")
    ? `.${url.hostname}`.endsWith(domain)
    : url.hostname === domain
  // Path "/docs" covers "/docs" and "/docs/x", not "/docsearch".
  const isPath =
    url.pathname === path || url.pathname.startsWith(path.endsWith("/") ? path : `${path}/`)
  return isHost && isPath && (!secure || url.protocol === "https:" || url.protocol === "wss:")
}
