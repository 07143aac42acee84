/*
 * Measures how much main-thread time the repository picker takes to open and to react to a typed
 * letter. Both benchmarks share one browser page, opened on first use, and name the drawing of a
 * plain copy of the same rows as the reference for their limit.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined

async function openPage(): Promise<Page> {
  const page = await openBenchPage("coding/project-setup/repositories/bench/index.html")
  // The copy needs rows to be there, so the first one is awaited.
  await page.getByRole("option").first().waitFor()
  await page.evaluate("copyPicker()")
  return page
}

/** Milliseconds of the main thread, of 10 times. */
async function measure(act: (page: Page) => Promise<unknown>): Promise<number> {
  const page = await (opened ??= openPage())
  let duration = 0
  for (let time = 0; time < 10; time++) {
    // Closing stays outside the measured part, and makes each round mount its content from
    // nothing.
    await page.evaluate("closePicker()")
    duration += await measureMainThread(page, () => act(page))
  }
  return duration
}

/**
 * Also sums ten rounds, so the figures compare directly.
 */
const drawPlainly = () => measure((page) => page.evaluate("openPlainPicker()"))

async function typeLetter(): Promise<number> {
  const page = await (opened ??= openPage())
  const search = page.getByRole("searchbox")
  let duration = 0
  for (let time = 0; time < 10; time++) {
    // Mounts the picker anew, so the previous round's component state is gone before the next
    // letter.
    await page.evaluate("closePicker(), openPicker()")
    await page.getByRole("option", { name: "tidewater/shop-0001" }).waitFor()
    await search.focus()
    duration += await measureMainThread(page, async () => {
      await page.keyboard.press("9")
      await page.getByRole("option", { name: "tidewater/shop-0009" }).waitFor()
    })
  }
  return duration
}

export default [
  {
    name: "the picker of 5,000 repositories opens, 10 times",
    measure: () => measure((page) => page.evaluate("openPicker()")),
    limit: { times: 2, of: drawPlainly }
  },
  {
    name: "a letter is typed into its search, 10 times",
    measure: typeLetter,
    limit: { times: 2, of: drawPlainly }
  }
] satisfies Bench[]
