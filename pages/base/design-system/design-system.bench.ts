/*
 * Times the drawing of kit rows beside that of plain rows, both in one browser page.
 */
import type { Page } from "playwright"
import { openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined

const mount = async (rows: "mountKitRows" | "mountPlainRows"): Promise<number> => {
  // Keeps the promise and not the page, so calls that overlap share one opening.
  const page = await (opened ??= openBenchPage("base/design-system/bench/index.html"))
  return await page.evaluate<number>(`${rows}()`)
}

export default [
  {
    name: "1,000 rows of icon, label and detail",
    measure: () => mount("mountKitRows"),
    limit: { times: 3, of: () => mount("mountPlainRows") }
  }
] satisfies Bench[]
