/*
 * Measures what one changed session costs the main thread while thousands are listed, and limits
 * how that cost may grow with their number.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Holds the promise, so that later measurements share one page.
 */
let opened: Promise<Page> | undefined
const CHANGES = 20

/** Milliseconds of the main thread for one changed session among so many, until it is painted. */
async function measureChange(count: number): Promise<number> {
  const page = await (opened ??= openBenchPage("shell/sidebar/code-sessions/bench/index.html"))
  await page.evaluate(`openSidebar(${count})`)
  await page.getByRole("button", { name: "Show all sessions" }).waitFor()
  // Three changes go ahead unmeasured.
  await page.evaluate("changeSessions(3)")
  return (
    (await measureMainThread(page, () => page.evaluate(`changeSessions(${CHANGES})`))) / CHANGES
  )
}

export default [
  {
    name: "a changed session among 5,000 in the sidebar",
    // Twice the sessions may cost at most 2.5 times as much.
    measure: () => measureChange(5000),
    limit: { times: 2.5, of: () => measureChange(2500) }
  }
] satisfies Bench[]
