/*
 * Times ticking a session in a real page, and holds 2,000 sessions to 2.5 times the duration for
 * 1,000.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Keeps the promise and not the page, so that all measurements share one page.
 */
let opened: Promise<Page> | undefined
const TICKS = 20

/** Milliseconds of the main thread for one ticked session among so many, until it is painted. */
async function measureTick(count: number): Promise<number> {
  const page = await (opened ??= openBenchPage(
    "places/settings/local-coding/storage/bench/index.html"
  ))
  await page.evaluate(`openStorage(${count})`)
  const session = page.getByRole("checkbox").first()
  // Done before measuring: the click puts the focus on the checkbox, which the space key then
  // toggles.
  await session.click()
  const duration = await measureMainThread(page, async () => {
    for (let tick = 0; tick < TICKS; tick++) await page.keyboard.press("Space")
  })
  return duration / TICKS
}

export default [
  {
    name: "a session is ticked among 2,000 in the storage settings",
    measure: () => measureTick(2000),
    limit: { times: 2.5, of: () => measureTick(1000) }
  }
] satisfies Bench[]
