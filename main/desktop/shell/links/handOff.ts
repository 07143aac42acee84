/*
 * Sends a web address that a small window asks for to the browser, provided that the window still
 * shows a page of the app, and drops the rest with a warning.
 */
import type { App, Page } from "#desktop-shell"
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { openExternalSafely } from "./openExternalSafely.ts"
import { isDesktopPage } from "./ownAddresses.ts"

const logger = getLogger("links")

/** Takes a link out of one of the small windows, which nobody else looks after. */
export async function handOff(app: Pick<App, "links">, page: Page, rawURL: string): Promise<void> {
  const url = parseWebUrl(rawURL)
  // The URL is read only while the page exists; a destroyed page counts as not our own.
  const isOwnPage = !page.isDestroyed() && isDesktopPage(page.getURL())
  if (url && isOwnPage && !isDesktopPage(rawURL)) {
    await openExternalSafely(app, url.href)
    return
  }
  logger.warn("Dropped a navigation out of a window without an owner", {
    scheme: URL.parse(rawURL)?.protocol ?? null
  })
}
