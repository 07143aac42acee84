import type { Page } from "playwright"

declare global {
  interface Window {
    longestTaskMs: number
  }
}

/** Notes from now on what holds up the page. Tasks below 50 ms do not count. */
export async function watchLongTasks(page: Page): Promise<void> {
  await page.evaluate(() => {
    window.longestTaskMs = 0
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) {
        window.longestTaskMs = Math.max(window.longestTaskMs, duration)
      }
    }).observe({ type: "longtask" })
  })
}
