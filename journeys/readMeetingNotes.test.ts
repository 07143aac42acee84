import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

journey("read what was decided in a meeting, and hear who said it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await openAccountPage(app, "Meetings")
  const past = page.getByText("Yearly stocktaking")
  await past.click()
  await page
    .getByRole("button", { name: /^Said at/ })
    .first()
    .click()
  await expect.poll(() => page.getByRole("region", { name: "Transcript" }).isVisible()).toBe(true)

  await page.getByRole("button", { name: "What else can be done" }).click()
  await page.getByRole("menuitem", { name: "Rename" }).click()
  await page.getByRole("textbox", { name: "Name" }).fill("Cheese by cheese")
  await page.getByRole("button", { name: "Rename" }).click()
  await page.getByRole("link", { name: "Meetings" }).first().click()
  await expect.poll(() => page.getByText("Cheese by cheese").isVisible()).toBe(true)
  expect(await past.isVisible()).toBe(false)
})
