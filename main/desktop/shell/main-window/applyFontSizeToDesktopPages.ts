import type { App, Page } from "#desktop-shell"
import { BASE_FONT_PX, fontSizeStore, resolveFontSize } from "#shared/desktop/shell/fontSize.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { isDesktopPage } from "../links/ownAddresses.ts"

/** Draws the texts of all pages of the app in the size that the user has chosen. */
export function applyFontSizeToDesktopPages(
  app: App,
  { getLocalSyncedStore }: LocalSyncedStoreRuntime
): void {
  const fontSize = getLocalSyncedStore(fontSizeStore)

  app.on("page-created", (page) => {
    /** Key of the sheet that is in, once the one before it is out. */
    let sheet: Promise<string | null> = Promise.resolve(null)
    const apply = (): void => {
      const scale = resolveFontSize(fontSize.getItem()) / BASE_FONT_PX
      sheet = sheet.then((previous) =>
        replaceSheet(page, previous, `:root { --text-scale: ${scale} }`)
      )
    }
    const stop = fontSize.subscribe(apply)
    // Before that a document takes no sheets.
    page.on("dom-ready", () => {
      sheet = Promise.resolve(null)
      apply()
    })
    page.once("destroyed", stop)
  })
}

async function replaceSheet(
  page: Page,
  previous: string | null,
  css: string
): Promise<string | null> {
  if (page.isDestroyed() || !isDesktopPage(page.getURL())) return null
  try {
    const key = await page.insertStyleSheet(css)
    // Only now, so that the text never jumps back in between.
    if (previous) await page.removeStyleSheet(previous).catch(() => {})
    return key
  } catch {
    // The document has gone; the next one gets its own.
    return null
  }
}
