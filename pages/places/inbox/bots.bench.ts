/*
 * Measures in a browser page how the work of opening the inbox, and of typing into its first
 * answer, grows with the number of asks. Both measurements share one page, and typing opens the
 * inbox itself first, so neither depends on the other having run.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined
const openPage = (): Promise<Page> =>
  (opened ??= openBenchPage("places/inbox/bench/index.html", { width: 1280, height: 860 }))

/** Milliseconds of the main thread until the first card can be answered. */
async function measureOpening(count: number): Promise<number> {
  const page = await openPage()
  // Unmounts the former list before the clock starts, so that its removal is not counted.
  await page.evaluate("closeInbox()")
  return measureMainThread(page, async () => {
    await page.evaluate(`openInbox(${count})`)
    await page.getByRole("textbox", { name: "Should I watch stall 0, too?" }).waitFor()
  })
}

const LETTERS = "Only on Fridays"

/** Milliseconds of the main thread for one letter. */
async function measureTyping(count: number): Promise<number> {
  await measureOpening(count)
  const page = await openPage()
  await page.getByRole("textbox", { name: "Should I watch stall 0, too?" }).focus()
  // Two keys go ahead unmeasured. The time for the 15 letters is then divided by 15: 30 ms make 2
  // ms a letter.
  await page.keyboard.type("  ")
  return (
    (await measureMainThread(page, () => page.keyboard.type(LETTERS, { delay: 20 }))) /
    LETTERS.length
  )
}

export default [
  {
    name: "an inbox with 2,000 asks opens",
    measure: () => measureOpening(2000),
    limit: { times: 1.5, of: () => measureOpening(40) }
  },
  {
    name: "a letter in an answer beside 2,000 asks",
    measure: () => measureTyping(2000),
    limit: { times: 1.5, of: () => measureTyping(40) }
  }
] satisfies Bench[]
