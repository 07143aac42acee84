/*
 * Measures how fast texts are compared and how the knowledge pages behave in a browser, each with
 * a limit. The comparison runs in this process, while the other measurements drive one bench page
 * that is opened on first use and then shared. A limit is either a fixed number or a multiple of a
 * second measurement taken the same way, which makes it depend less on the machine.
 */
import { createRequire } from "node:module"
import type { Page } from "playwright"
import { toHtml } from "#engines/markdown/fixtures/toHtml.ts"
import { parseMarkdown } from "#engines/markdown/index.ts"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"
import { compareTexts } from "../../../workers/knowledge-difference/compareTexts.ts"

/** It comes without types. */
const { default: HtmlDiff } = createRequire(import.meta.url)("htmldiff-js") as {
  readonly default: { readonly execute: (before: string, after: string) => string }
}

/**
 * Holds the promise, not the page, so that calls made before the page is ready still share one
 * page.
 */
let opened: Promise<Page> | undefined
const open = () => (opened ??= openBenchPage("places/knowledge/bench/index.html"))

const write = (paragraph: (index: number) => string): string =>
  Array.from({ length: 520 }, (_, index) => paragraph(index)).join("\n\n")
const tell = (index: number, what: string): string =>
  `Paragraph ${index} tells of the cold room, and of the milk ${what}that comes in each second day from eleven farms on the north side of the fjord.`

const before = write((index) => tell(index, ""))
/**
 * Every tenth paragraph gets the extra words, from 0 to 510: 52 of 520 differ from the text
 * before.
 */
const edited = write((index) => tell(index, index % 10 === 0 ? "and the whey " : ""))
/**
 * No paragraph is like its counterpart in the text before. The first number in each is its index
 * times 7, so the last one begins with 519 * 7 = 3633, which measureLongestTask waits for.
 */
const rewritten = write(
  (index) =>
    `${index * 7} letters were written by somebody who knew ${index % 5} farms better than all others, and said so at length, and twice where once would have done.`
)

export default [
  {
    name: "what changed between two versions of 70 KB",
    measure: () =>
      time(() => compareTexts({ oldContent: before, newContent: edited, path: "/a.md" })),
    limit: {
      times: 0.1,
      // Both pages are turned into HTML before the clock starts, so HtmlDiff is timed for its
      // comparison alone.
      of() {
        const pages = [before, edited].map((text) => toHtml(parseMarkdown(text)))
        return time(() => HtmlDiff.execute(pages[0]!, pages[1]!))
      }
    }
  },
  {
    name: "the longest task while a document of 70 KB shows that all of it was rewritten",
    measure: measureLongestTask,
    limit: 50
  },
  {
    name: "opening a knowledge base of 5,000 documents",
    // A hundred times as many documents may cost at most one and a half times as much.
    measure: () => measureOpening(5000),
    limit: { times: 1.5, of: () => measureOpening(50) }
  },
  {
    name: "a letter in its search",
    // Twice as many documents may cost at most two and a half times as much for each letter.
    measure: () => measureLetter(5000),
    limit: { times: 2.5, of: () => measureLetter(2500) }
  }
] satisfies Bench[]

/**
 * The result of act is not awaited, so this measures synchronous work only. A promise would be
 * timed just until it is handed back.
 */
async function time(act: () => unknown): Promise<number> {
  const start = performance.now()
  act()
  return performance.now() - start
}

/**
 * The wait for the link is part of the measured step, so the work counts until the list can be
 * seen.
 */
async function measureOpening(count: number): Promise<number> {
  const page = await open()
  return measureMainThread(page, async () => {
    await page.evaluate(`openKnowledge(${count})`)
    await page.getByRole("link", { name: "Topic 9" }).first().waitFor()
  })
}

/**
 * Opening the documents and the search comes before the measurement, so only typing is counted.
 * The text has 9 characters, so 90 ms in all would be told as 10 ms a letter.
 */
async function measureLetter(count: number): Promise<number> {
  const page = await open()
  await page.evaluate(`openKnowledge(${count})`)
  await page.getByRole("button", { name: "Find a document" }).click()
  await page.getByRole("treeitem").first().waitFor()
  const search = "letter 49"
  return (await measureMainThread(page, () => page.keyboard.type(search))) / search.length
}

/** In milliseconds. Tasks below 50 are not told. */
async function measureLongestTask(): Promise<number> {
  // The observer has to be in place before the difference is shown, and longest is reset to 0 so
  // that an earlier run leaves nothing behind.
  const page = await open()
  await page.evaluate(`
    window.longest = 0
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
    }).observe({ type: "longtask" })
    showDifference(${JSON.stringify(before)}, ${JSON.stringify(rewritten)})
  `)
  // This is the start of the last rewritten paragraph, so the maximum is read only after the end
  // of the text has appeared.
  await page.getByText("3633 letters were written").waitFor()
  return page.evaluate("longest")
}
