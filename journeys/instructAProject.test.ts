/*
 * Writes a project's instructions under two kinds of trouble: the service refuses them and the app
 * is killed, or a colleague changes them at the same time. The window is used for typing, and a
 * client on the same page asks the service what it has really kept.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openPage(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Code" }).click()
  return page
}

journey("write instructions that outlive a service away and a killed app", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const page = await openPage(app)
  const sidebar = page.getByRole("navigation", { name: "Sessions" })
  await sidebar.getByRole("link", { name: "Web shop" }).click()
  await page.getByRole("tab", { name: "Folders, repositories, instructions" }).click()
  // Only the saving fails; whatever else the page needs still gets its answers.
  await cloud.disturb({ path: "projects.update", status: 503 })
  await page.getByRole("textbox", { name: "Instructions" }).fill("Prices are in cents.")
  await page.getByText("Not saved yet").waitFor()
  // Killed, not ended, so the app has no chance to save on its way out. The text must have been
  // kept before.
  await app.kill("main process")

  await cloud.disturb({})
  await app.startSignedIn("--headless")
  const { projects } = codeClient(await openPage(app))
  // Asks the service while nobody opens the project again, so the app has to send the text by
  // itself.
  const saved = async () =>
    (await projects.list.query({})).items.find(({ name }) => name === "Web shop")
  await expect.poll(saved).toMatchObject({ instructions: "Prices are in cents." })
})

journey("write instructions while a colleague does, and lose neither text", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await openPage(app)
  const sidebar = page.getByRole("navigation", { name: "Sessions" })
  await sidebar.getByRole("link", { name: "Web shop" }).click()
  await page.getByRole("tab", { name: "Folders, repositories, instructions" }).click()
  const field = page.getByRole("textbox", { name: "Instructions" })
  // The field must have loaded before the colleague's change, or it would begin with the new text
  // and there would be nothing to settle.
  await field.waitFor()
  const { projects } = codeClient(page)
  const { items } = await projects.list.query({})
  const { id } = items.find(({ name }) => name === "Web shop")!
  await projects.update.mutate({ id, instructions: "Prices have no cents." })
  await field.press("End")
  // A single letter is enough to make the user's text differ from the colleague's.
  await page.keyboard.type("!")
  await page.getByText("Prices have no cents.").waitFor()
  // The typed text must not have replaced the colleague's before the user has chosen.
  expect(await projects.byId.query({ id })).toMatchObject({ instructions: "Prices have no cents." })
  await page.getByRole("button", { name: "Take theirs" }).click()
  await expect.poll(() => field.inputValue()).toBe("Prices have no cents.")
})
