/*
 * Measures the main thread's work for a new word in a long live transcript, and sets its limit by
 * the same work in a short one. Both runs use one browser page, on which openMeeting replaces the
 * meeting.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

const WORDS = 10

/**
 * Holds the promise and not the page, so that a second call made while it opens shares it.
 */
let opened: Promise<Page> | undefined
const openPage = (): Promise<Page> =>
  (opened ??= openBenchPage("places/meetings/recording/bench/index.html", {
    width: 1280,
    height: 860
  }))

/** Milliseconds of the main thread for one word, from its notice to its picture. */
async function measureWord(sentences: number): Promise<number> {
  const page = await openPage()
  await page.evaluate(`openMeeting(${sentences})`)
  // The last sentence has to be on the page before measuring begins, or the first drawing would
  // count as well.
  await page.getByText(`Sentence ${sentences - 1} is`).waitFor()
  const sayWords = async () => {
    for (let word = 0; word < WORDS; word++) {
      await page.evaluate(`sayWord("word${word}")`)
      // Waiting for each word keeps several from being drawn in one go, which would make the
      // average too low.
      await page.getByText(`word${word}`, { exact: true }).waitFor()
    }
  }
  return (await measureMainThread(page, sayWords)) / WORDS
}

export default [
  {
    name: "a new word in a live transcript of 8,000 entries",
    measure: () => measureWord(8000),
    limit: { times: 1.2, of: () => measureWord(100) }
  }
] satisfies Bench[]
