/*
 * Times two interactions with the list of connectors in a real browser. The first measurement
 * builds the bench page, serves it and opens it in Chromium; the later ones share that page
 * through `opened`. Each limit refers to another function of the same page instead of a fixed
 * number of milliseconds, so the speed of the machine weighs on both sides.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"

/**
 * The promise is kept, not the page, so that calls made while it still opens do not start a second
 * browser.
 */
let opened: Promise<Page> | undefined

/** Calls a function of the measured page, which gives milliseconds. */
const inPage = (name: string) => async (): Promise<number> => {
  const page = await (opened ??= openPage())
  return await page.evaluate<number>(`${name}()`)
}

export default [
  {
    name: "a list of 500 connectors opens, 10 times",
    measure: inPage("openList"),
    limit: { times: 3, of: inPage("mountRowsOfList") }
  },
  {
    name: "a letter is typed into its search, 10 times",
    measure: inPage("typeLetter"),
    limit: { times: 3, of: inPage("mountFoundRows") }
  }
] satisfies Bench[]

/** Built as the app's pages are: React's own checks would count otherwise. */
async function openPage(): Promise<Page> {
  const outDir = mkdtempSync(join(tmpdir(), "connectors-bench-"))
  // Resolved against the working directory, so the bench has to start from the folder that holds
  // `pages`.
  const input = resolve("pages/connectors/bench/index.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  // Port 0 lets the system pick a free one, which is why the address is read from the server
  // afterwards.
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage({ viewport: { width: 1280, height: 860 } })
  await page.goto(new URL("connectors/bench/", server.resolvedUrls?.local[0]).href)
  // Rows have to be there before anything is timed, or loading would count as well.
  await page.locator("section [role=link]").first().waitFor()
  return page
}
