import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "../scripts/benchPage.ts"
import type { Bench } from "../scripts/measure.ts"

const [long, short] = [2000, 20]

export default [
  {
    name: `200 pieces of text in a thread of ${long} turns, against one of ${short}`,
    measure: () => measure(long, "write(200)"),
    limit: { times: 1.5, of: () => measure(short, "write(200)") },
    runs: 3
  },
  {
    name: `200 steps of scrolling in a thread of ${long} turns, against one of ${short}`,
    measure: () => measure(long, "scroll(200)"),
    limit: { times: 1.5, of: () => measure(short, "scroll(200)") },
    runs: 3
  }
] satisfies Bench[]

let benchPage: Promise<Page> | undefined

/** Milliseconds of the main thread. */
async function measure(turns: number, act: string): Promise<number> {
  const page = await (benchPage ??= openBenchPage("bots/thread/bench/index.html"))
  await page.evaluate(`openThread(${turns})`)
  return measureMainThread(page, () => page.evaluate(act))
}
