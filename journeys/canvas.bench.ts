/*
 * Measures how long the main thread works while a long answer grows in a canvas, and compares it
 * with the same text in the chat. Both measurements share one running app and one reader, which
 * sums up the work through a DevTools session.
 */
import type { CDPSession, Page } from "playwright"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()

export default [
  {
    name: "main thread's time for a document of 100 KB that grows in a chat and beside it, against the same text in the chat",
    measure: async () => (await getReader()).read("A canvas of 100 KB"),
    limit: {
      times: 1.5,
      of: async () => (await getReader()).read("A canvas of 100 KB, but in the chat")
    },
    runs: 3
  }
] satisfies Bench[]

/** Asks, and watches the answer to its end. */
class AnswerReader {
  readonly #page: Page
  readonly #devTools: CDPSession

  static async begin(): Promise<AnswerReader> {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1500, height: 900 })
    const devTools = await page.context().newCDPSession(page)
    await devTools.send("Performance.enable")
    return new AnswerReader(page, devTools)
  }

  private constructor(page: Page, devTools: CDPSession) {
    this.#page = page
    this.#devTools = devTools
  }

  /** What the main thread did from the question to the end of its answer. */
  async read(question: string): Promise<number> {
    const page = this.#page
    await page.getByRole("button", { name: /^New chat ./ }).click()
    await page.getByRole("textbox", { name: "Message" }).fill(question)
    const before = await this.#readWorkedMs()
    await page.keyboard.press("Enter")
    const stop = page.getByRole("button", { name: "Stop the answer" })
    // The button must appear before its absence means anything: before the answer starts it is
    // hidden too, and the reading would end too early.
    await stop.waitFor()
    await stop.waitFor({ state: "hidden", timeout: 120_000 })
    return (await this.#readWorkedMs()) - before
  }

  async #readWorkedMs(): Promise<number> {
    const { metrics } = await this.#devTools.send("Performance.getMetrics")
    // The metric is a running total in seconds, so 0.25 becomes 250 ms and the caller subtracts
    // two readings. Without the metric the result is NaN, not a misleading zero.
    return 1000 * (metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN)
  }
}

/**
 * Holds the promise rather than the reader, so calls that overlap still begin just one.
 */
let reader: Promise<AnswerReader> | undefined

const getReader = (): Promise<AnswerReader> => (reader ??= AnswerReader.begin())
