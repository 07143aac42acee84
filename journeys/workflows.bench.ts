/*
 * Measures how much the page works while a run of many steps is followed, and exports the two
 * measurements as benches. They share one installed app and one RunFollower, which starts on first
 * use and opens a new chat for each run. A run's figures are the difference in the main thread's
 * busy time and the longest task seen since the run began.
 */
import type { CDPSession, Page } from "playwright"
import type { Bench } from "../scripts/measure.ts"
import { watchLongTasks } from "./driver/longTasks.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()

export default [
  {
    name: "main thread's time for a run of 1,000 steps, against one of 500",
    // Twice the steps may take 2.5 times the time: if 500 steps take 400 ms, 1,000 may take 1,000
    // ms. Work that grows evenly doubles and passes; work that grows with the square becomes four
    // times as much and doesn't.
    measure: async () => (await (await getFollower()).follow(1000)).workedMs,
    limit: { times: 2.5, of: async () => (await (await getFollower()).follow(500)).workedMs }
  },
  {
    name: "longest task over 50 ms while a run of 1,000 steps is followed",
    measure: async () => (await (await getFollower()).follow(1000)).longestTaskMs,
    limit: 50,
    runs: 1
  }
] satisfies Bench[]

/** Watches runs whose steps come one by one. */
class RunFollower {
  readonly #page: Page
  readonly #devTools: CDPSession

  static async begin(): Promise<RunFollower> {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    // Wide enough for the sidebar.
    await page.setViewportSize({ width: 1280, height: 800 })
    const devTools = await page.context().newCDPSession(page)
    // The metrics are collected from this call on, so it comes before a run is measured.
    await devTools.send("Performance.enable")
    await watchLongTasks(page)
    return new RunFollower(page, devTools)
  }

  private constructor(page: Page, devTools: CDPSession) {
    this.#page = page
    this.#devTools = devTools
  }

  /** What the main thread did from the start of the run to its end. */
  async follow(steps: number): Promise<{ workedMs: number; longestTaskMs: number }> {
    const page = this.#page
    await page.getByRole("button", { name: /^New chat ./ }).click()
    const field = page.getByRole("textbox", { name: "Message" })
    await field.fill("Count steps")
    await page.keyboard.press("Enter")
    await page.getByRole("region", { name: "How many steps shall it be?" }).waitFor()
    await field.fill(String(steps))
    // The question takes no press that comes right after it.
    await page.waitForTimeout(1000)
    // Set back after the pause and just before the press, so that opening the chat and waiting
    // don't count.
    await page.evaluate(() => (window.longestTaskMs = 0))
    const before = await this.#readWorkedMs()
    await page.keyboard.press("Enter")
    await page.getByText(`That was ${steps} steps.`).waitFor()
    const workedMs = (await this.#readWorkedMs()) - before
    return { workedMs, longestTaskMs: await page.evaluate(() => window.longestTaskMs) }
  }

  async #readWorkedMs(): Promise<number> {
    const { metrics } = await this.#devTools.send("Performance.getMetrics")
    // TaskDuration is a running total in seconds: 1.5 becomes 1500. Without the metric the result
    // is NaN, which meets no limit, while 0 would look like a very fast run.
    return 1000 * (metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN)
  }
}

let follower: Promise<RunFollower> | undefined

/**
 * Keeps the promise, not its result, so that a second caller during the start gets the same
 * follower and the app isn't started twice.
 */
const getFollower = (): Promise<RunFollower> => (follower ??= RunFollower.begin())
