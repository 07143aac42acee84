import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("read what was decided in a meeting, and hear who said it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.getByRole("button", { name: /^Account of/ }).click()
  await page.getByRole("link", { name: "Meetings" }).click()
  await page.getByText("Market stalls: who brings what").click()
  await page.getByRole("button", { name: /^Said at/ }).first().click()
  await expect.poll(() => page.getByRole("region", { name: "Transcript" }).isVisible()).toBe(true)

  await page.getByRole("button", { name: "What else can be done" }).click()
  await page.getByRole("menuitem", { name: "Rename" }).click()
  await page.getByRole("textbox", { name: "Name" }).fill("The corner stall")
  await page.getByRole("button", { name: "Rename" }).click()
  await page.getByRole("link", { name: "Meetings" }).first().click()
  await expect.poll(() => page.getByText("The corner stall").isVisible()).toBe(true)
})
