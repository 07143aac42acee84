import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("people and their colleagues see a workbook as it is", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.getByRole("textbox").first().fill("Write a canvas: a workbook")
  await page.keyboard.press("Enter")
  const grid = page.getByRole("application", { name: "Cells of the spreadsheet" })
  const canvas = grid.locator('canvas[id^="univer-sheet"]')
  const cell = grid.getByRole("status")
  await canvas.waitFor()
  await expect.poll(() => grid.getAttribute("aria-busy")).toBe("false")

  // The second row of the second column.
  await canvas.click({ position: { x: 120, y: 50 } })
  await cell.getByText("B2 412").waitFor()
  // Nothing of it can be changed yet, by no key.
  await page.keyboard.type("99\n")
  await canvas.click({ position: { x: 120, y: 50 } })
  await cell.getByText("B2 412").waitFor()

  await page.getByRole("button", { name: "Share", exact: true }).click()
  await page.getByRole("button", { name: "Create a link" }).click()
  const link = await page.getByRole("textbox", { name: "Link to the document" }).inputValue()
  await page.goto(new URL(new URL(link).pathname, page.url()).href)
  await canvas.click({ position: { x: 120, y: 50 } })
  await cell.getByText("B2 412").waitFor()
  await page.getByRole("button", { name: "Download", exact: true }).click()
  await page.getByRole("menuitem").click()
  await page.getByText("is in your downloads").waitFor()
})
