/*
 * Compares the main thread's work for opening large Markdown texts. Each limit is a multiple of
 * another measurement on the same page, not a fixed time.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

let opened: Promise<Page> | undefined
/**
 * Keeps the promise rather than the page, so calls made while it still opens share it.
 */
const openPage = () => (opened ??= openBenchPage("talk/canvas-panel/bench/index.html"))

const section = `## The boats

Every morning the keeper walks down to the **boats** and counts them [twice](twice.md). Some of
them have \`names\`, and a few of these names are _older_ than the harbour.

- the ones with sails
- the ones without

`
/**
 * Rounds up to whole sections, so no Markdown is cut in the middle: 2.1 sections' worth gives 3.
 */
const textOf = (length: number): string => section.repeat(Math.ceil(length / section.length))
const megabyte = textOf(1_000_000)
const twoMegabytes = textOf(2_000_000)

const measure = async (open: "openCanva" | "openBareEditor", text: string): Promise<number> => {
  const page = await openPage()
  // JSON.stringify turns the text into a literal with its quotes and line breaks escaped.
  return measureMainThread(page, () => page.evaluate(`${open}(${JSON.stringify(text)})`))
}

export default [
  {
    name: "opening a text of 1 MB beside a chat, against the bare editor",
    measure: () => measure("openCanva", megabyte),
    limit: { times: 1.3, of: () => measure("openBareEditor", megabyte) }
  },
  {
    name: "opening a text of 2 MB beside a chat, against one of 1 MB",
    measure: () => measure("openCanva", twoMegabytes),
    limit: { times: 2.5, of: () => measure("openCanva", megabyte) }
  }
] satisfies Bench[]
