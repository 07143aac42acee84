/*
 * Measures how much script time the dock spends on a pointer move during a drag. The bench page is
 * built, served and opened in Chromium once, and a DevTools session reads the browser's running
 * total of script time before and after each move. The exported entry gives the median together
 * with its limit.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type CDPSession, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"

/**
 * Holds the promise rather than the result, so that later runs share the same page, even if they
 * ask while it is still opening.
 */
let opened: Promise<{ readonly page: Page; readonly devtools: CDPSession }> | undefined

/**
 * Has to stay even: half of it is used as an array index.
 */
const MOVES = 60

/** The median of one drag from the first strip across strips and panes to the far corner. */
async function measureDrag(): Promise<number> {
  const { page, devtools } = await (opened ??= openPage())
  // ScriptDuration is a running total in seconds, hence the factor 1000. A missing metric gives
  // NaN instead of a zero that would look like a fast result.
  const scriptMs = async (): Promise<number> => {
    const { metrics } = await devtools.send("Performance.getMetrics")
    return 1000 * (metrics.find(({ name }) => name === "ScriptDuration")?.value ?? Number.NaN)
  }
  const dragged = page.locator('[data-panel-tab-id="0.1"]')
  // The drag before has scrolled its strip.
  await dragged.scrollIntoViewIfNeeded()
  const tab = await dragged.boundingBox()
  if (!tab) throw new Error("The dock has no tabs")
  await page.mouse.move(tab.x + 5, tab.y + 10)
  await page.mouse.down()
  // A first move of 15 pixels across and 2 down, made before anything is timed.
  await page.mouse.move(tab.x + 20, tab.y + 12)
  const times: number[] = []
  for (let move = 0; move < MOVES; move++) {
    const before = await scriptMs()
    // Steps of 19 by 16 pixels: the last move, number 59, ends 1141 pixels right of the tab's
    // corner and 956 below it.
    await page.mouse.move(tab.x + 20 + move * 19, tab.y + 12 + move * 16)
    // Waits for the next frame and then for one more task, so that work done in that frame counts
    // towards this move.
    await page.evaluate(
      "new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))"
    )
    times.push((await scriptMs()) - before)
  }
  await page.keyboard.press("Escape")
  await page.mouse.up()
  // With 60 sorted times this is index 30, the upper of the two in the middle.
  return times.toSorted((a, b) => a - b)[MOVES / 2]!
}

export default [
  {
    name: "a pointer move of a drag over 20 groups with 200 tabs",
    measure: measureDrag,
    limit: 4
  }
] satisfies Bench[]

/** Built as the app's pages are: React's own checks would count otherwise. */
async function openPage() {
  const outDir = mkdtempSync(join(tmpdir(), "dock-bench-"))
  const input = resolve("pages/panels/bench/index.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  // Port 0 lets the system pick a free one, so the address has to be read from the server
  // afterwards.
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage({ viewport: { width: 1600, height: 1000 } })
  await page.goto(new URL("panels/bench/", server.resolvedUrls?.local[0]).href)
  await page.locator("[data-panel-tab-id]").first().waitFor()
  const devtools = await page.context().newCDPSession(page)
  // Counts what the page does, not how long other programs keep it waiting.
  await devtools.send("Performance.enable", { timeDomain: "threadTicks" })
  return { page, devtools }
}
