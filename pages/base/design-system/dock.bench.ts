/*
 * Measures the dock by calling functions by name inside one browser page. Each limit is a multiple
 * of another function on that same page, rather than a fixed time.
 */
import type { Page } from "playwright"
import { openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined

/** Calls a function of the measured page, which gives milliseconds. */
const inPage = (name: string) => async (): Promise<number> => {
  // The promise is stored before it is awaited, so overlapping calls share one page instead of
  // opening several.
  const page = await (opened ??= openBenchPage("base/design-system/bench/panel-contents.html"))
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
