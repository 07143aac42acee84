/*
 * Opens a headless browser page on a made-up origin, where requests are answered from the
 * repository's files instead of a server. TypeScript goes out with its types stripped, so no build
 * comes first.
 */
import { existsSync, readFileSync } from "node:fs"
import { stripTypeScriptTypes } from "node:module"
import { extname, join } from "node:path"
import { chromium, type Page, type Route } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"

const ORIGIN = "http://diagrams.localhost"
const types: Readonly<Record<string, string>> = {
  ".css": "text/css",
  ".html": "text/html",
  ".woff2": "font/woff2"
}

/** A page that draws diagrams with our renderer and with another one. */
export async function openDiagramPage(width = 1600): Promise<Page> {
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage({ viewport: { width, height: 900 } })
  page.on("pageerror", (error) => console.log(`  ${error.stack ?? error.message}`))
  // Must stand before the first navigation, since the address has no server behind it.
  await page.route(`${ORIGIN}/**`, serve)
  await page.goto(`${ORIGIN}/engines/diagrams/fixtures/sheet.html`)
  await page.waitForFunction("globalThis.isReady")
  // The browser stays open: callers close it through the page's context.
  return page
}

/** The engine runs from its sources, so what is edited shows at the next run. */
async function serve(route: Route): Promise<void> {
  const path = decodeURIComponent(new URL(route.request().url()).pathname)
  // The folder above scripts/ is the root, so /engines/a.ts becomes engines/a.ts there.
  const file = join(import.meta.dirname, "..", path)
  if (!existsSync(file)) return await route.fulfill({ status: 404 })
  if (extname(file) !== ".ts") {
    const contentType = types[extname(file)] ?? "text/javascript"
    return await route.fulfill({ contentType, body: readFileSync(file) })
  }
  // Types are only erased, so syntax that needs generated code, such as an enum, throws here.
  const body = stripTypeScriptTypes(readFileSync(file, "utf8"))
  return await route.fulfill({ contentType: "text/javascript", body })
}
