/*
 * Times the connector list from outside the browser, by calling functions that the bench page has
 * put on its global object. Each limit names three times the cost of mounting the same rows
 * plainly.
 */
import type { Page } from "playwright"
import { openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Holds the promise, not the page, so that calls made while it opens share one page.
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

async function openPage(): Promise<Page> {
  const page = await openBenchPage("places/connectors/bench/index.html", {
    width: 1280,
    height: 860
  })
  // A row proves that the page's module has run to its end.
  await page.locator("section [role=link]").first().waitFor()
  return page
}
