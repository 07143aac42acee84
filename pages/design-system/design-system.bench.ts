/*
 * Builds a bench page with Vite, serves it locally and opens it in Chromium, then has functions of
 * that page give the numbers for one measurement and for its limit. Both run in the same page,
 * which is opened on the first call and kept in `opened`.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"

/**
 * Holds the promise, not the page, so a call made during the build waits for the same page.
 */
let opened: Promise<Page> | undefined

const mount = async (rows: "mountKitRows" | "mountPlainRows"): Promise<number> => {
  const page = await (opened ??= openPage())
  return await page.evaluate<number>(`${rows}()`)
}

export default [
  {
    name: "1,000 rows of icon, label and detail",
    measure: () => mount("mountKitRows"),
    limit: { times: 3, of: () => mount("mountPlainRows") }
  }
] satisfies Bench[]

/** Built as the app's pages are: React's own checks would count otherwise. */
async function openPage(): Promise<Page> {
  const outDir = mkdtempSync(join(tmpdir(), "design-system-bench-"))
  const input = resolve("pages/design-system/bench/index.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage()
  await page.goto(new URL("design-system/bench/", server.resolvedUrls?.local[0]).href)
  return page
}
