import type { CDPSession, Page } from "playwright"
import { watchLongTasks } from "./longTasks.ts"
import type { OskaApp } from "./OskaApp.ts"

/** A chat of the sidebar, and words of its last message. */
interface KnownChat {
  readonly title: string
  readonly end: string
}

/** A thousand questions with their answers, of which the newest twenty come first. */
export const longChat: KnownChat = { title: "Night watch of the ripening room", end: "Night 1000:" }
/** Only those twenty. */
export const onePageChat: KnownChat = { title: "Question 1 of 20", end: "Question 20 of 20" }

/** Goes from chat to chat, and notes what that costs the page. */
export class ChatVisitor {
  readonly #page: Page
  readonly #devTools: CDPSession

  static async begin(app: OskaApp): Promise<ChatVisitor> {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    // Wide enough for the sidebar.
    await page.setViewportSize({ width: 1280, height: 800 })
    const visitor = new ChatVisitor(page, await page.context().newCDPSession(page))
    await (await app.cloud()).answerAtOnce()
    await visitor.#writeOnePage()
    await watchLongTasks(page)
    return visitor
  }

  private constructor(page: Page, devTools: CDPSession) {
    this.#page = page
    this.#devTools = devTools
  }

  /** The milliseconds from the press on its row until its end is on the screen. */
  async open({ title, end }: KnownChat): Promise<number> {
    const row = this.#page.getByRole("link", { name: title })
    return row.evaluate(async (element, end) => {
      const start = performance.now()
      ;(element as HTMLElement).click()
      const isThere = () =>
        document.querySelector("[data-chat-shell-scroll]")?.textContent.includes(end)
      while (!isThere()) await new Promise(requestAnimationFrame)
      // The frame that comes next is the one that shows it.
      await new Promise(requestAnimationFrame)
      return performance.now() - start
    }, end)
  }

  /** Turns the wheel until the first message is there. Gives the longest task; below 50 ms it is 0. */
  async scrollToBeginning(): Promise<number> {
    const thread = this.#page.locator("[data-chat-shell-scroll]")
    await this.#page.waitForTimeout(500)
    await this.#page.evaluate(() => (window.longestTaskMs = 0))
    await thread.hover()
    while ((await thread.getByText("Night 1:").count()) === 0) {
      await this.#page.mouse.wheel(0, -1000)
    }
    return this.#page.evaluate(() => window.longestTaskMs)
  }

  /** In megabytes, without what nobody needs any more. */
  async measureHeap(): Promise<number> {
    for (let time = 0; time < 3; time++) {
      await this.#devTools.send("HeapProfiler.collectGarbage")
    }
    const { usedSize } = await this.#devTools.send("Runtime.getHeapUsage")
    return usedSize / 2 ** 20
  }

  async #writeOnePage(): Promise<void> {
    // Whoever comes back is in the chat that they have left.
    await this.#page.getByRole("button", { name: "New chat" }).click()
    const field = this.#page.getByRole("textbox", { name: "Message" })
    for (let number = 1; number <= 20; number++) {
      await field.fill(`Question ${number} of 20`)
      await this.#page.keyboard.press("Enter")
      const answers = this.#page.getByRole("article", { name: "Assistant" })
      await answers.filter({ hasText: `Question ${number} of 20` }).waitFor()
      await this.#page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
    }
  }
}
