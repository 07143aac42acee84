import type { Cookie, Session } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import { getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"

const logger = getLogger("account")

/** The cookies that tell the service of the app, by what each says. */
export const identityCookies = {
  "desktop:is": () => true,
  "desktop:is:mac": () => process.platform === "darwin",
  "desktop:is:windows": () => process.platform === "win32",
  "desktop:is:linux": () => process.platform === "linux"
} as const

/** Tells the service in use that a desktop app asks, and on which system. */
export async function setAppIdentityCookies(session: Pick<Session, "cookies">): Promise<void> {
  const cookies = Object.entries(identityCookies).map(([name, isTrue]) =>
    makeSessionCookie(name, String(isTrue()))
  )
  logger.debug("Setting identity cookies", { cookies })
  await Promise.all(cookies.map((cookie) => session.cookies.set(cookie)))
}

/** The service's own pages read it too, and it ends with the browser. */
function makeSessionCookie(name: string, value: string): Cookie {
  const { origin } = new URL(getResolvedDesktopConfig().wendleURL)
  return { name, value, url: `${origin}/`, path: "/", isSecure: true, sameSite: "Lax" }
}
