/*
 * Measures the script time of pointer moves while a tab is dragged across the crowded bench page,
 * and reports the median.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * Holds the promise, not the page, so that repeated measurements share one page and load it once.
 */
let opened: Promise<Page> | undefined

const MOVES = 60

/** The median of one drag from the first strip across strips and panes to the far corner. */
async function measureDrag(): Promise<number> {
  const page = await (opened ??= openPage())
  const dragged = page.locator('[data-panel-tab-id="0.1"]')
  // The drag before has scrolled its strip.
  await dragged.scrollIntoViewIfNeeded()
  const tab = await dragged.boundingBox()
  if (!tab) throw new Error("The dock has no tabs")
  await page.mouse.move(tab.x + 5, tab.y + 10)
  await page.mouse.down()
  // This first short move is not timed.
  await page.mouse.move(tab.x + 20, tab.y + 12)
  const times: number[] = []
  for (let move = 0; move < MOVES; move++) {
    const go = () => page.mouse.move(tab.x + 20 + move * 19, tab.y + 12 + move * 16)
    times.push(await measureMainThread(page, go, "ScriptDuration"))
  }
  await page.keyboard.press("Escape")
  await page.mouse.up()
  // Of 60 sorted times this takes index 30, the upper of the two middle ones.
  return times.toSorted((a, b) => a - b)[MOVES / 2]!
}

export default [
  {
    name: "a pointer move of a drag over 20 groups with 200 tabs",
    measure: measureDrag,
    limit: 4
  }
] satisfies Bench[]

async function openPage(): Promise<Page> {
  const page = await openBenchPage("panels/dock/bench/index.html", { width: 1600, height: 1000 })
  // Waits for a first tab to be there, since the drag needs a tab's place on the screen.
  await page.locator("[data-panel-tab-id]").first().waitFor()
  return page
}
