/*
 * Measures three things in a built page in Chromium, each against a second function of the same
 * page that sets its limit. `inPage` turns a function's name into a measurement. Nothing is built
 * until a measurement first runs, and from then on they share the page in `opened`.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"

let opened: Promise<Page> | undefined

/** Calls a function of the measured page, which gives milliseconds. */
const inPage = (name: string) => async (): Promise<number> => {
  // The build is started once. A failure is kept too, so later measurements reject with the same
  // error.
  const page = await (opened ??= openPage())
  // The name becomes an expression that runs in the page, so it has to be reachable there as a
  // global.
  return await page.evaluate<number>(`${name}()`)
}

export default [
  {
    name: "dock: 1 MB of command output, drawn 100 times while it grows",
    measure: inPage("drawGrowingOutput"),
    limit: { times: 3, of: inPage("parseWholeOutput") }
  },
  {
    name: "dock: 1,000 rows of the plain table parts",
    measure: inPage("mountTableParts"),
    limit: { times: 3, of: inPage("mountPlainTable") }
  },
  {
    name: "dock: a tree of 20,000 files opens",
    measure: inPage("openFileTree"),
    limit: { times: 1.5, of: inPage("openBareTree") }
  }
] satisfies Bench[]

/** Built as the app's pages are: React's own checks would count otherwise. */
async function openPage(): Promise<Page> {
  const outDir = mkdtempSync(join(tmpdir(), "dock-bench-"))
  const input = resolve("pages/design-system/bench/panel-contents.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage()
  const address = server.resolvedUrls?.local[0]
  await page.goto(new URL("design-system/bench/panel-contents.html", address).href)
  return page
}
