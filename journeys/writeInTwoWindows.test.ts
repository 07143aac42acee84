/*
 * Opens the same chat or meeting in two windows of one app and checks that what happens in one
 * shows in the other. A script that starts the app with two windows is built once, and each
 * journey sets it before the start. `shown` reduces a chat to the question that each message
 * names, so that question and answer to “first” read as “first”, “first”. The second journey lets
 * both windows ask at the same moment and works out afterwards which came through.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { afterAll, beforeAll, expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"
import { buildAppInTwoWindows } from "./fixtures/buildTwoWindows.ts"

const folder = mkdtempSync(join(tmpdir(), "two-windows-"))
let script: string
// Built once and used by all three journeys; afterAll removes the folder it lies in.
beforeAll(async () => {
  script = await buildAppInTwoWindows(folder)
})
afterAll(() => rmSync(folder, { recursive: true }))

/** Which of the questions each message names, also out of sight. */
const shown = async (page: Page) =>
  (await page.getByRole("article").allTextContents()).map(
    (text) => /first|second|third/.exec(text)?.[0]
  )

/**
 * nth counts from 0, so 1 is the answer to the question asked after “first”.
 */
const secondAnswer = (page: Page) =>
  page.getByRole("article", { name: "Assistant" }).nth(1).textContent()

async function ask(page: Page, question: string): Promise<void> {
  await page.getByRole("textbox", { name: "Message" }).fill(question)
  await page.keyboard.press("Enter")
}

journey("edit in one window and go on in the other: both show the same", async ({ app }) => {
  // Has to be set before the start, which is when the app would use it.
  app.script = script
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const one = await app.window.page()
  const pages = one.context().pages()
  // Both windows are pages of one browser context. The start of the URL leaves out pages that
  // don't show the app.
  const other = pages.find((page) => page !== one && page.url().startsWith("https://app.oska"))!
  await ask(one, "first")
  // The chat has an address of its own from here on, which the other window can then open.
  await one.waitForURL(/\/work\/.+/)
  await other.goto(one.url())
  await expect.poll(() => shown(other)).toEqual(["first", "first"])

  await one.getByRole("article", { name: "You" }).hover()
  await one.getByRole("button", { name: "Edit" }).click()
  // Control+A selects what has the focus, so the edit field with the old question must have it
  // first.
  await expect.poll(() => one.locator(":focus").innerText()).toBe("first")
  await one.keyboard.press("Control+A")
  await one.keyboard.type("second")
  await one.keyboard.press("Enter")
  // The edited question replaces the old one together with its answer, and the other window shows
  // it without being loaded again.
  await expect.poll(() => shown(other)).toEqual(["second", "second"])

  await ask(other, "third")
  const all = ["second", "second", "third", "third"]
  await expect.poll(() => shown(one)).toEqual(all)
  await expect.poll(() => shown(other)).toEqual(all)
})

journey(
  "ask in both at once: each keeps its own question, and no answer is cut",
  async ({ app }) => {
    app.script = script
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    await cloud.answerAtOnce()
    const one = await app.window.page()
    const pages = one.context().pages()
    const other = pages.find((page) => page !== one && page.url().startsWith("https://app.oska"))!
    await ask(one, "first")
    await one.waitForURL(/\/work\/.+/)
    await other.goto(one.url())
    await expect.poll(() => shown(other)).toEqual(["first", "first"])

    await cloud.answerSlowly(1)
    // Held, so that both questions are sent before either has been answered.
    await cloud.hold()
    await Promise.all([ask(one, "second"), ask(other, "third")])
    // Either window can be the one that came too late, so the first to show the notice is taken.
    // The wait in the other one may run into its time limit; Promise.race has settled by then, and
    // that failure does no harm.
    const late = await Promise.race(
      [one, other].map(async (page) => {
        await page.getByText("This chat has gone on elsewhere").waitFor()
        return page
      })
    )
    await cloud.goOn()
    const quick = late === one ? other : one
    // If `one` is late, its “second” is left over and “third” was taken; otherwise it is the other
    // way round.
    const [taken, left] = late === one ? ["third", "second"] : ["second", "third"]
    await quick.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
    await expect.poll(() => shown(quick)).toEqual(["first", "first", taken, taken])
    // The late window shows one message more: its own question stays, still without an answer.
    await expect.poll(() => shown(late)).toEqual(["first", "first", taken, taken, left])
    await expect.poll(() => secondAnswer(quick)).toContain("compare four storage plans.")
    await expect.poll(() => secondAnswer(late)).toContain("compare four storage plans.")

    // Sends the question that was left, so that both windows end with three questions and three
    // answers in the same order.
    await late.getByRole("button", { name: "Try again" }).click()
    const all = ["first", "first", taken, taken, left, left]
    await expect.poll(() => shown(late)).toEqual(all)
    await expect.poll(() => shown(quick)).toEqual(all)
  }
)

journey(
  "call a meeting something else in one window, and delete it there: the other shows both",
  async ({ app }) => {
    app.script = script
    await app.startSignedIn("--headless")
    const one = await openAccountPage(app, "Meetings")
    const pages = one.context().pages()
    const other = pages.find((page) => page !== one && page.url().startsWith("https://app.oska"))!
    await one.getByText("Yearly stocktaking").click()
    await one.getByRole("heading", { name: "Yearly stocktaking" }).waitFor()
    await other.goto(one.url())
    await other.getByRole("heading", { name: "Yearly stocktaking" }).waitFor()

    // Matched by how its name begins, so that the rest of the name may differ when it is used
    // again after renaming.
    const more = one.getByRole("button", { name: /^What else can be done/ })
    await more.click()
    await one.getByRole("menuitem", { name: "Rename" }).click()
    await one.getByRole("textbox", { name: "Name" }).fill("Counting wheels")
    await one.getByRole("button", { name: "Rename" }).click()
    // Awaited before the deletion, which would otherwise take the new name away before the other
    // window had shown it.
    await other.getByRole("heading", { name: "Counting wheels" }).waitFor()

    await more.click()
    await one.getByRole("menuitem", { name: "Delete" }).click()
    await one.getByRole("button", { name: "Delete" }).click()
    // The other window still has the deleted meeting open, and has to say so without being loaded
    // again.
    await other.getByText("Nothing is here").waitFor()
  }
)
