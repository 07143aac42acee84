/*
 * Types into a markdown text of about 200,000 characters and reports how long the main thread is
 * busy for each key. A bare view gets the same text and the same keys, which gives the bench its
 * limit. Both share one page, opened by whichever measurement comes first.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined
/**
 * Holds the promise, not the page, so a second call during the opening waits for the same page.
 */
const open = () => (opened ??= openBenchPage("editors/markdown-editor/bench/index.html"))

const KEYS = 40
const section = `## The boats

Every morning the keeper walks down to the **boats** and counts them [twice](twice.md). Some of
them have \`names\`, and a few of these names are _older_ than the harbour.

- the ones with sails
- the ones without
  1. painted
  2. not painted

| Boat  | Length |
| ----- | -----: |
| Anna  |   12 m |

\`\`\`ts
const boats = harbour.filter(({ kind }) => kind === "boat")
\`\`\`

`
const text = `The harbour\n\n${section.repeat(Math.ceil(200_000 / section.length))}`

export default [
  {
    name: "a key in a markdown file of 200 KB",
    measure: () => measureKey("openMarkdownEditor"),
    limit: { times: 1.5, of: () => measureKey("openBareView") }
  }
] satisfies Bench[]

/** Milliseconds of the main thread for one real key, until it is painted. */
async function measureKey(editor: "openMarkdownEditor" | "openBareView"): Promise<number> {
  const page = await open()
  await page.evaluate(`${editor}(${JSON.stringify(text)})`)
  await page.keyboard.press("End")
  // Typed before the measuring starts, so what only the first keys cost is left out.
  await page.keyboard.type("warm")
  const type = () => page.keyboard.type("x".repeat(KEYS), { delay: 20 })
  return (await measureMainThread(page, type)) / KEYS
}
