import { readFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("people see a deck grow, take it along and give it to colleagues", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  const slide = (number: number) => page.getByRole("button", { name: `Slide ${number}` })
  const message = "Write a canvas: a deck about cheese, slide by slide"
  await cloud.answerSlowly(3)
  await page.getByRole("textbox").first().fill(message)
  await page.keyboard.press("Enter")
  await slide(1).waitFor()
  expect(await slide(3).count()).toBe(0)
  await slide(3).waitFor()
  expect(await page.getByRole("button", { name: "Undo" }).count()).toBe(0)
  await page.getByRole("button", { name: "Undo" }).waitFor()

  // The next version is looked at where the one before was.
  await cloud.answerAtOnce()
  await slide(2).click()
  await page.getByRole("textbox", { name: "Message" }).fill("Make it better")
  await page.keyboard.press("Enter")
  await page.getByText("2 of 2", { exact: true }).waitFor()
  await expect.poll(() => page.locator("[inert]").count()).toBe(0)
  await page.getByRole("region", { name: "Slide 2" }).waitFor()

  // What was typed a moment ago is in the file.
  await slide(1).click()
  await page
    .getByRole("region", { name: "Slide 1" })
    .locator("tspan", { hasText: "Tidewater" })
    .click({ force: true })
  await page.keyboard.press("End")
  await page.keyboard.type(" 2027")
  await page.getByRole("button", { name: "Download", exact: true }).click()
  await page.getByRole("menuitem", { name: "Download as PDF" }).click()
  await page.getByText("is in your downloads").waitFor()
  const pdf = readFileSync(join(app.environment["HOME"]!, "Downloads", "Tidewater Dairy.pdf"))
  expect(pdf.subarray(0, 5).toString()).toBe("%PDF-")

  await page.getByRole("button", { name: "Share", exact: true }).click()
  await page.getByRole("button", { name: "Create a link" }).click()
  const link = await page.getByRole("textbox", { name: "Link to the document" }).inputValue()
  await page.getByRole("dialog").getByRole("button", { name: "Close" }).click()

  await page.getByRole("button", { name: "Close", exact: true }).click()
  const slides = page.getByRole("region", { name: "Slides of “Tidewater Dairy”" })
  await slides.getByText("Slide 1 of 3").waitFor()
  await slides.focus()
  await page.keyboard.press("End")
  await slides.getByText("Slide 3 of 3").waitFor()

  await page.goto(new URL(new URL(link).pathname, page.url()).href)
  await page.getByRole("button", { name: "Present", exact: true }).click()
  const show = page.getByRole("dialog", { name: "Present" })
  await show.locator("tspan", { hasText: "Tidewater Dairy 2027" }).waitFor()
})
