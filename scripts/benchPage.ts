import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { basename, dirname, join, resolve } from "node:path"
import { chromium, type Page, type ViewportSize } from "playwright"
import { build, preview } from "vite"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"

/**
 * Opens a page that only a bench has, by its path below `pages/`. It is built as the app's pages are:
 * React's own checks would count otherwise.
 */
export async function openBenchPage(path: string, viewport?: ViewportSize): Promise<Page> {
  const outDir = mkdtempSync(join(tmpdir(), `${basename(dirname(dirname(path)))}-bench-`))
  const main = resolve("pages", path)
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main } } } })
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage(viewport && { viewport })
  await page.goto(new URL(path, server.resolvedUrls?.local[0]).href)
  return page
}

/**
 * Milliseconds that the page's main thread works while `act` runs, and until it is painted. How long
 * other programs keep the thread waiting does not count.
 */
export async function measureMainThread(
  page: Page,
  act: () => Promise<unknown>,
  metric: "TaskDuration" | "ScriptDuration" = "TaskDuration"
): Promise<number> {
  const devTools = await page.context().newCDPSession(page)
  await devTools.send("Performance.enable", { timeDomain: "threadTicks" })
  const seconds = async (): Promise<number> => {
    await page.evaluate("new Promise((done) => requestAnimationFrame(() => setTimeout(done)))")
    const { metrics } = await devTools.send("Performance.getMetrics")
    return metrics.find(({ name }) => name === metric)?.value ?? Number.NaN
  }
  const before = await seconds()
  await act()
  const duration = 1000 * ((await seconds()) - before)
  await devTools.detach()
  return duration
}
