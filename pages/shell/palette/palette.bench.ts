/*
 * Measures what a letter typed into the palette costs the main thread, and compares a large list
 * with a small one.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Holds the promise, not the page, so both measurements share one page even if the second starts
 * before it is open.
 */
let opened: Promise<Page> | undefined
const SEARCH = "cold room"

/** Milliseconds of the main thread for one letter, with so many chats and as many sessions known. */
async function measureLetter(count: number): Promise<number> {
  const page = await (opened ??= openBenchPage("shell/palette/bench/index.html"))
  await page.evaluate(`openPalette(${count})`)
  const type = async (text: string): Promise<void> => {
    for (const letter of text) {
      await page.keyboard.press(letter)
      // What was found comes after the letter.
      await page.evaluate(
        "new Promise((done) => requestAnimationFrame(() => requestIdleCallback(done)))"
      )
    }
  }
  await page.getByRole("combobox").waitFor()
  // A first round, not measured. Waiting for both footers makes sure that chats and sessions have
  // been searched before the input is cleared.
  await type(SEARCH)
  await page.getByRole("option", { name: "Show all chats that match" }).waitFor()
  await page.getByRole("option", { name: "Show all sessions that match" }).waitFor()
  await page.getByRole("combobox").clear()
  // The mean per letter: the total divided by the 9 characters of "cold room".
  return (await measureMainThread(page, () => type(SEARCH))) / SEARCH.length
}

export default [
  {
    name: "a letter in the palette, with 5,000 chats and sessions known",
    // The limit is relative: if a letter takes 2 ms with 100 known, it may take 3 ms with 5,000.
    measure: () => measureLetter(5000),
    limit: { times: 1.5, of: () => measureLetter(100) }
  }
] satisfies Bench[]
