/*
 * Runs two installations of the app against one cloud, signed in as two people, and checks in each
 * what the other has done. Nora starts a project, invites Idris by a mention and replies in a
 * thread; Idris reads the plan and reacts. `post` and `project` find the same things on either
 * page. What one does is awaited on the other's page before the next step builds on it.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { OskaApp } from "./driver/OskaApp.ts"

async function openBots(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Bots" }).click()
  return page
}

/**
 * Several articles can have the words, and an action on a locator that matches more than one
 * fails, hence first().
 */
const post = (page: Page, words: string | RegExp) =>
  page.getByRole("article").filter({ hasText: words }).first()

/** A project in the sidebar, and what is said there of news. */
const project = (page: Page) =>
  page.getByRole("region", { name: "Projects" }).getByRole("button", { name: /Harbour festival/ })

journey("two people work on a project with a bot, each in their own app", async ({ app }) => {
  await app.startSignedIn("--headless")
  const nora = await openBots(app)
  // Installed by the test itself, which therefore has to remove it in the finally block.
  const other = await OskaApp.install()
  try {
    // Copied before the start, since a process gets its environment when it starts. With it both
    // apps talk to the same cloud.
    Object.assign(other.environment, (await app.cloud()).environment)
    await other.start("--headless")
    await (await other.signInScreen()).signInAsColleague()
    const idris = await openBots(other)

    await nora.getByRole("button", { name: "New project" }).click()
    await nora.getByRole("textbox", { name: "What the project is for" }).waitFor()
    // Nothing is clicked before: the field has to have the focus by itself.
    await nora.keyboard.type("Plan the harbour festival before August")
    // Its name is made of the sentence a moment later.
    await nora.getByText(/Harbour festival$/).waitFor()
    await nora.keyboard.press("Enter")
    await post(nora, "Plan the harbour festival").waitFor()
    // count() doesn't wait. The project is there for Nora by now, and not for somebody who hasn't
    // been invited.
    expect(await project(idris).count()).toBe(0)

    // Whoever doesn't take part yet has to be invited first.
    await nora.keyboard.type("@idris")
    await nora.getByRole("option", { name: /Idris Okafor/ }).waitFor()
    await nora.keyboard.press("Enter")
    await nora.keyboard.type("can you bring the boats?")
    await nora.keyboard.press("Enter")
    await nora.getByRole("button", { name: "Invite and send" }).click()
    await post(nora, "@Idris Okafor can you bring the boats?").waitFor()

    // The news has to come through the cloud into the other app, hence the long time. The “@”
    // stands for the mention and goes once Idris has opened the project.
    await expect.poll(() => project(idris).innerText(), { timeout: 45_000 }).toContain("@")
    await project(idris).click()
    await post(idris, "can you bring the boats?").waitFor()
    await expect.poll(() => project(idris).innerText()).not.toContain("@")

    // The lead has made a plan by now, and both read it.
    await post(idris, "The first three steps")
      .getByRole("button", { name: /plan\.md/ })
      .click()
    await idris.getByRole("tabpanel").getByRole("heading", { name: "Harbour festival" }).waitFor()
    await post(idris, "The first three steps").hover()
    await post(idris, "The first three steps").getByRole("button", { name: "React" }).click()
    await idris.keyboard.type("thumbs up")
    await idris.getByText("Thumbs up", { exact: true }).first().waitFor()
    await idris.keyboard.press("Enter")
    // The button's name has both the sign and who gave it, so this also shows that the reaction
    // counts as Idris's.
    await post(nora, "The first three steps")
      .getByRole("button", { name: /👍.* Idris Okafor/ })
      .waitFor()

    // Whoever answers writes at once, beside the room.
    await post(nora, "The first three steps").hover()
    await post(nora, "The first three steps").getByRole("button", { name: "Reply" }).click()
    await nora.getByRole("region", { name: "Thread" }).waitFor()
    await nora.keyboard.type("I tell everybody")
    await nora.keyboard.press("Enter")
    await post(idris, "The first three steps")
      .getByRole("button", { name: /^One reply/ })
      .waitFor()
  } finally {
    // Also reached when a step above has failed, so the second installation doesn't stay behind.
    await other.remove()
  }
})
