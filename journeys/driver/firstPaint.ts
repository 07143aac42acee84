import type { Page } from "playwright"

/** When the page had drawn its first text or picture, in milliseconds since 1970. */
export function firstPaint(page: Page): Promise<number> {
  return page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const observer = new PerformanceObserver((entries) => {
          const [paint] = entries.getEntriesByName("first-contentful-paint")
          if (paint) resolve(performance.timeOrigin + paint.startTime)
        })
        observer.observe({ type: "paint", buffered: true })
      })
  )
}
