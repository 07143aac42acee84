import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openComposer(app: OskaApp) {
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  await field.waitFor()
  return { page, field }
}

journey("a send that never got through is found again after a kill", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const { page, field } = await openComposer(app)
  await cloud.disturb({ path: "/api/chat/send", status: 503 })
  await page.keyboard.type("Write /minu")
  await page.getByRole("option", { name: /^Minutes/ }).waitFor()
  await page.keyboard.press("Enter")
  await page.keyboard.type("of today")
  await page.keyboard.press("Enter")
  await page.getByRole("article", { name: "You" }).waitFor()
  expect(await field.innerText()).not.toContain("of today")
  await page.keyboard.type("and more")
  // What the user did last may be lost with a process; what is older is not.
  await page.waitForTimeout(1000)
  await app.kill("main process")

  await cloud.disturb({})
  await app.startSignedIn("--headless")
  const later = await openComposer(app)
  await expect.poll(() => later.field.innerText()).toMatch(/Write.*Minutes.*of today\s+and more/s)
  await later.page.keyboard.press("Enter")
  await later.page.getByRole("article", { name: "Assistant" }).waitFor()
  expect((await later.field.innerText()).trim()).toBe("")
})
