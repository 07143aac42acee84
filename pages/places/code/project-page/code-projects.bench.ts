/*
 * Times how long the main thread is busy while a project opens, and holds the large project to 1.5
 * times the small one. A relative limit depends less on the speed of the machine.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

/**
 * The promise is kept, not the page, so that a second caller shares the same opening.
 */
let opened: Promise<Page> | undefined

async function openPage(): Promise<Page> {
  const page = await openBenchPage("places/code/project-page/bench/index.html")
  await page.getByRole("main").waitFor({ state: "attached" })
  return page
}

/** Milliseconds of the main thread, of 10 times. */
async function openProject(name: "few" | "many"): Promise<number> {
  const page = await (opened ??= openPage())
  let duration = 0
  for (let time = 0; time < 10; time++) {
    // Closing comes before the measured part, so only mounting counts.
    await page.evaluate("closeProject()")
    duration += await measureMainThread(page, async () => {
      await page.evaluate(`openProject("${name}")`)
      await page.getByText("Session 5", { exact: true }).waitFor()
    })
  }
  return duration
}

export default [
  {
    name: "a project with 2,000 sessions opens, 10 times",
    measure: () => openProject("many"),
    limit: { times: 1.5, of: () => openProject("few") }
  }
] satisfies Bench[]
