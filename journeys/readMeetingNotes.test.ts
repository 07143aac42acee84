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
})
