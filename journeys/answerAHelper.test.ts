/*
 * Asks for a review by three helpers, answers the one that waits for the user, and goes back to
 * the conversation. The list of sessions and the conversation both point to the question, while
 * the helper itself gets no entry in that list. The way back is watched frame by frame, so that a
 * view without messages is caught even if it fills a moment later.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { press } from "./driver/press.ts"

/** Notes from now on how many messages each frame shows. */
const watchMessages = (page: Page) =>
  page.evaluateHandle(() => {
    const counts = new Set<number>()
    const look = (): void => {
      counts.add(document.querySelectorAll("article").length)
      requestAnimationFrame(look)
    }
    look()
    // The set stays in the page and the caller gets a handle to it, so counts added after this
    // returns are seen by a later evaluate.
    return counts
  })

journey("answer a helper that nobody could have missed, and read on at once", async ({ app }) => {
  const folder = makeRepository(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await chooseFolder(page, folder)
  await page.keyboard.type("Review this with three helpers")
  await page.keyboard.press("Enter")

  const sessions = page.getByRole("navigation", { name: "Sessions" })
  await sessions
    .getByRole("link", { name: /^Has a question for you.*Review this with three helpers/ })
    .waitFor()
  await page.getByRole("button", { name: "Answer newcomer" }).waitFor()
  await page.getByRole("button", { name: /newcomer waits for you/ }).click()
  await page.getByRole("button", { name: "Started newcomer" }).first().click()
  await press(page.getByRole("button", { name: /Users/ }))
  await page.getByText("There is no README for Users.").waitFor()
  // It stands in no list.
  expect(await sessions.getByRole("link", { name: "newcomer" }).count()).toBe(0)

  const counts = await watchMessages(page)
  await page.goBack()
  await page.getByText("This is what they found").waitFor()
  // A zero would mean a frame that showed no message at all.
  expect(await counts.evaluate((seen) => seen.has(0))).toBe(false)
})
