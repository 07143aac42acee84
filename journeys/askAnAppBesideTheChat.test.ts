/*
 * Lets an answer put questions to an app that is open beside the chat, each use being allowed by
 * hand. The journey allows one question, closes and reopens the app while the second waits for its
 * leave, and at last goes to another chat, where the app must not be shown.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { press } from "./driver/press.ts"
import { until } from "./driver/until.ts"

const openTideTable = async (page: Page) => {
  await page.getByRole("button", { name: "Open an app beside the chat" }).click()
  await page.getByRole("menuitem", { name: "Tide table" }).click()
  await page.getByRole("complementary", { name: "Tide table" }).waitFor()
}

const ask = async (page: Page, question: string) => {
  await page.getByRole("textbox", { name: "Message" }).fill(question)
  await page.keyboard.press("Enter")
}

journey(
  "have an answer use the app beside the chat, also when it was closed meanwhile",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 900 })
    await openTideTable(page)
    // On a busy machine the app may not have been ready for the first question.
    await until(async () => {
      // A try fails when no button comes within 15 seconds, and the next one puts the question
      // again.
      await ask(page, "When is high water in Westhaven?")
      await page.getByRole("button", { name: /^Allow once/ }).waitFor({ timeout: 15_000 })
    })
    await press(page.getByRole("button", { name: /^Allow once/ }))
    // A locator searches anew at each use, so after the second question the same constant means
    // the second answer.
    const answer = page.getByRole("article", { name: "Assistant" }).last()
    await answer
      .getByText("High water in Westhaven is at 02:40 and at 14:40 today.")
      .first()
      .waitFor()

    await ask(page, "And high water in Saltmarsh?")
    // The question has to be waiting for its leave before the app is closed, or the journey would
    // not meet the case it is for.
    await page.getByRole("button", { name: /^Allow once/ }).waitFor()
    await page.getByRole("button", { name: "Close the app" }).click()
    await page.getByRole("button", { name: "Open Tide table" }).click()
    await press(page.getByRole("button", { name: /^Allow once/ }))
    await answer
      .getByText("High water in Saltmarsh is at 02:25 and at 14:25 today.")
      .first()
      .waitFor()

    await page.getByRole("link", { name: "Spring catalogue copy" }).click()
    await expect.poll(() => page.getByRole("complementary", { name: "Tide table" }).count()).toBe(0)
  }
)
