/*
 * Runs the plain channels end to end: a headless app opens a real window with the bundled bridge
 * script, and the tests call the bridge from inside the page. The app, the window and the stores
 * are shared by all tests in order, so a test that sets a language or a font size removes it
 * again. Effects cross between shell and page with a delay, which is why many checks poll through
 * soon.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, expect, it, vi } from "vitest"
import { ShellApp } from "#desktop-shell"
import { NavigationChannels } from "#shared/desktop/shell/channels.ts"
import { fontSizeStore } from "#shared/desktop/shell/fontSize.ts"
import { languageStore } from "#shared/i18n/languageStore.ts"
import { bundleMainView } from "../../../../bridge/fixtures/bundleMainView.ts"
import { soon } from "../../../../desktop-shell/fixtures/soon.ts"
import { asPage } from "../../../../desktop-shell/fixtures/startTestShell.ts"
import { DESKTOP_APP_DOMAIN, DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { SettingsStore } from "../../../base/settings/index.ts"
import { LocalSyncedStores } from "../../../base/synced-store/index.ts"
import { applyFontSizeToDesktopPages } from "../main-window/applyFontSizeToDesktopPages.ts"
import { isSurfaceAvailable } from "../navigation/surfaceAvailability.ts"
import { setupLegacyIPC } from "./setupLegacyIPC.ts"

const folder = mkdtempSync(join(tmpdir(), "main-view-"))
// Set before the app is built, so that what is looked up under XDG_CONFIG_HOME lies in the
// temporary folder.
vi.stubEnv("XDG_CONFIG_HOME", folder)
const app = new ShellApp({
  name: "Oska",
  version: "1",
  isPackaged: false,
  domain: DESKTOP_APP_DOMAIN,
  userDataDirName: "app",
  isHeadless: true
})
// The app's origin answers with an empty page, so no network is needed.
app.session.serve(DESKTOP_APP_ORIGIN, () => asPage(""))
const syncedStores = new LocalSyncedStores(new SettingsStore(join(folder, "values.json")))
applyFontSizeToDesktopPages(app, syncedStores)

const bridgeScript = await bundleMainView()
const bounds = { x: 50, y: 60, width: 500, height: 400 }
const window = app.openWindow({ bounds, bridgeScript })
// The handlers stand before the load, since the page's scripts may call them as soon as they run.
setupLegacyIPC({ app, window, syncedStores, service: app.session })
await window.page.load(`${DESKTOP_APP_ORIGIN}/`)

afterAll(async () => {
  // The session closes first, as it may still hold files in the folder; the retries bridge a short
  // delay in letting them go.
  await app.session.close()
  rmSync(folder, { recursive: true, force: true, maxRetries: 5 })
})

it("tells the page the user's language and its changes", async () => {
  expect(await window.page.evaluate("__I18N__.getLocale()")).toBe(app.appearance.locale)
  // The undeclared name becomes a global of the page, where later evaluations find it. The void
  // keeps the call's own result from being sent back.
  await window.page.evaluate("void __I18N__.onLocaleChange((...args) => { heard = args })")
  const language = syncedStores.getLocalSyncedStore(languageStore)
  language.setItem("fr")
  await soon(() => window.page.evaluate("heard")).toEqual(["fr"])
  // Without a choice the language falls back to the one of the system, and the page hears of that
  // as of any other change.
  language.removeItem()
  await soon(() => window.page.evaluate("heard")).toEqual([app.appearance.locale])
})

it("draws texts in the size that the user has chosen, also in the next document", async () => {
  const style = "getComputedStyle(document.documentElement)"
  const scale = () =>
    soon(() => window.page.evaluate(`${style}.getPropertyValue("--text-scale").trim()`))
  const fontSize = syncedStores.getLocalSyncedStore(fontSizeStore)
  await scale().toBe("1")
  fontSize.setItem(19.5)
  await scale().toBe("1.5")
  // The new document has seen no change of the store, so the size has to be applied to it afresh.
  await window.page.reload()
  await scale().toBe("1.5")
  fontSize.removeItem()
  await scale().toBe("1")
})

it("takes the page to places of the app, without a load once the page can do that", async () => {
  const { page } = window
  const goTo = (path: string) => page.mainFrame?.post(NavigationChannels.NAVIGATE_TO_PATH, path)
  // The page has no listener yet, so the path is reached by a load. Path and readyState are read
  // as one string, to wait for the new document to be complete.
  goTo("/code/a")
  await soon(() => page.evaluate("location.pathname + document.readyState")).toBe("/code/acomplete")
  // From here on the page takes the path itself, query included. A load would wipe the global that
  // the listener fills.
  await page.evaluate("void desktopAPI.onNavigateToPath((path) => { shown = path })")
  goTo("/code/b?x=1")
  await soon(() => page.evaluate("shown")).toBe("/code/b?x=1")
  await page.evaluate(`void desktopAPI.navigateApp("/work", "push")`)
  await soon(() => page.getURL()).toBe(`${DESKTOP_APP_ORIGIN}/work`)
})

it("believes the main view, and nobody else, which surfaces its user may enter", async () => {
  await window.page.evaluate(tell(true))
  expect(isSurfaceAvailable("chat")).toBe(true)
  // A number is no valid answer. Were it taken for a falsy one, chat would be lost, and the last
  // check of this test would fail.
  await window.page.evaluate(tell(0))
  const { page } = app.openWindow({ bounds, bridgeScript })
  await page.load(`${DESKTOP_APP_ORIGIN}/`)
  // Same origin and same bridge script as the main view; just the window differs, and so its false
  // must not count.
  await page.evaluate(tell(false))
  expect(isSurfaceAvailable("chat")).toBe(true)
})

/** The answer to a question says that what was sent before it has been heard. */
function tell(chat: boolean | number): string {
  // The comma makes the second call the value of the expression, so evaluate waits for its reply
  // and not for the first call, which gives none to wait for.
  return `desktopAPI.setSurfaceAvailability({ chat: ${chat}, code: true, work: true }),
    desktopAPI.navigateApp("https://", "push")`
}

it("serves no other window", async () => {
  const { page } = app.openWindow({ bounds, bridgeScript })
  await page.load(`${DESKTOP_APP_ORIGIN}/`)
  // The catch turns the refusal into text, which evaluate can hand back for the comparison.
  const download = `desktopAPI.downloadFromStorage("https://a.test/", 1).result.catch(String)`
  expect(await page.evaluate(download)).toContain("This page may not use the channel")
})
