/*
 * Measures main thread work in the documents view and holds large listings against smaller ones.
 * The limits are ratios between two runs on the same page, not fixed times.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined
/**
 * Keeps the promise, not the page, so callers that overlap share one page too.
 */
const openPage = () => (opened ??= openBenchPage("places/bots/bench/index.html"))

async function open(count: number): Promise<number> {
  const page = await openPage()
  return measureMainThread(page, () => page.evaluate(`openDocuments(${count})`))
}

async function search(count: number): Promise<number> {
  const page = await openPage()
  await page.evaluate(`openDocuments(${count})`)
  const field = page.getByRole("searchbox")
  // The first letter is typed outside the measurement, which covers the second alone.
  await field.press("r")
  return measureMainThread(page, () => field.press("e"))
}

export default [
  {
    name: "5,000 documents of a bot, against 50",
    measure: () => open(5000),
    limit: { times: 1.5, of: () => open(50) }
  },
  {
    name: "a letter in the search of 5,000 documents, against 2,500",
    measure: () => search(5000),
    limit: { times: 2.5, of: () => search(2500) }
  }
] satisfies Bench[]
