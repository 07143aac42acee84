/*
 * Times how long the main thread is kept busy by ten charts of one kind, with a limit of 1.5 times
 * what the bare library takes for the same kind on the same page.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined

async function measure(draw: "drawOurs" | "drawBare", kind: string): Promise<number> {
  // The promise is stored, not the page, so measurements that start before it is open still share
  // one page.
  const page = await (opened ??= openPage())
  return await measureMainThread(page, () => page.evaluate(`${draw}("${kind}")`))
}

export default ["lines", "bars", "pie", "funnel", "treemap", "histogram", "boxes"].map(
  (kind): Bench => ({
    name: `10 charts, ${kind}, against the bare library`,
    measure: () => measure("drawOurs", kind),
    limit: { times: 1.5, of: () => measure("drawBare", kind) }
  })
)

async function openPage(): Promise<Page> {
  const page = await openBenchPage("base/design-system/charts/bench/index.html")
  // A chart that moves is drawn many times.
  await page.emulateMedia({ reducedMotion: "reduce" })
  return page
}
