/*
 * Compares the main thread's work for one growing text in two views. The limit lets the decorated
 * one take at most 1.3 times the plain one.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"
import { createAnswer } from "./fixtures/createAnswer.ts"

const text = createAnswer(20_000)
const CHUNK_COUNT = 400

let opened: Promise<Page> | undefined

/** Everything that the page's main thread does for a growing text. */
async function measure(stream: "streamWritten" | "streamPlain"): Promise<number> {
  // The promise is stored before it is awaited, so both measurements share one page.
  const page = await (opened ??= openBenchPage("parts/markdown/bench/index.html"))
  // JSON.stringify turns the text into a valid literal inside the evaluated script.
  return measureMainThread(page, () =>
    page.evaluate(`${stream}(${JSON.stringify(text)}, ${CHUNK_COUNT})`)
  )
}

export default [
  {
    name: `a text of 20 KB in ${CHUNK_COUNT} pieces, with its caret and fading, against one without`,
    measure: () => measure("streamWritten"),
    limit: { times: 1.3, of: () => measure("streamPlain") }
  }
] satisfies Bench[]
