/*
 * Stores the locale as a lasting cookie in the given session, for the service that the
 * configuration names at the time of the call.
 */
import type { Session } from "#desktop-shell"
import {
  getLanguageCookieDomain,
  LANG_COOKIE_MAX_AGE,
  LANG_COOKIE_NAME
} from "#shared/i18n/languageCookie.ts"
import { getResolvedDesktopConfig } from "../getResolvedDesktopConfig.ts"
import { BUILD_HOME_SERVER } from "../server/hostedService.ts"

/** Tells the service in use which language its user reads. */
export async function setLanguageCookie(
  session: Pick<Session, "cookies">,
  locale: string
): Promise<void> {
  const { origin, hostname } = new URL(getResolvedDesktopConfig().wendleURL)
  // Without a domain the cookie stays with the exact host in use.
  const domain = getLanguageCookieDomain(BUILD_HOME_SERVER.wendleURL, hostname)
  // `expires` counts whole seconds since the epoch, while `Date.now()` gives milliseconds.
  await session.cookies.set({
    name: LANG_COOKIE_NAME,
    value: locale,
    url: `${origin}/`,
    path: "/",
    isSecure: true,
    sameSite: "Lax",
    expires: Math.floor(Date.now() / 1000) + LANG_COOKIE_MAX_AGE,
    ...(domain && { domain })
  })
}
