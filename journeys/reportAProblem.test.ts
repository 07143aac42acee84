/*
 * Picks an element of the page, describes what is wrong with it, and sends the report, once by
 * mouse and once by keyboard alone. The mouse journey reads the request itself, to check what it
 * carries and what it leaves out. The keyboard journey leaves the picker and then the dialog by
 * Escape, and expects the draft to outlast that.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { internalReportSchema } from "#shared/service/internalReport.ts"
import { journey } from "./driver/journey.ts"

/** The page has more to load first than what few need. */
async function openPicker(page: Page): Promise<void> {
  // Presses the shortcut again at each poll, since a press before the picker is loaded has no
  // effect. `isVisible` looks once and doesn't wait.
  const open = async (): Promise<boolean> => {
    await page.keyboard.press("Control+Shift+D")
    return page.getByRole("region", { name: "Report a problem" }).isVisible()
  }
  await expect.poll(open).toBe(true)
}

journey("report what went wrong, with its picture and nothing that was typed", async ({ app }) => {
  const cloud = await app.cloud()
  await app.start("--headless")
  await (await app.signInScreen()).signInAsColleague()
  const page = await app.window.page()
  const composer = page.getByRole("textbox").first()
  await composer.fill("my secret recipe")

  await openPicker(page)
  const picked = page.getByRole("button", { name: "Show or hide the sidebar" })
  const { x, y, width, height } = (await picked.boundingBox())!
  // Uses bare mouse events at the middle of the button. A locator's own click would first insist
  // that nothing else lies over it.
  await page.mouse.move(x + width / 2, y + height / 2)
  await page.mouse.click(x + width / 2, y + height / 2)
  await page.getByLabel("What went wrong?").fill("It leads nowhere")
  // The first attempt is refused with 413. The description isn't typed again, so the second
  // attempt shows that the dialog has kept it.
  await cloud.disturb({ path: "internal-reports", status: 413 })
  const send = page.getByRole("button", { name: "Send", exact: true })
  await send.click()
  await page.getByText("The report is too large").waitFor()
  await cloud.disturb({})
  // The wait begins before the key is pressed, or the request could be gone before anyone listens.
  const sent = page.waitForRequest("**/api/desktop/internal-reports")
  // In a window as low as this one, what the app says covers the button.
  await send.press("Enter")
  const report = internalReportSchema.parse((await sent).postDataJSON())
  await page.getByText("the report has arrived").waitFor()
  expect(report).toMatchObject({
    description: "It leads nowhere",
    selection: { element: { role: "button", accessibleName: "Show or hide the sidebar" } },
    screenshot: { width: await page.evaluate("innerWidth") }
  })
  // Searches the whole report as text, so the words from the composer may not turn up in any
  // field.
  expect(JSON.stringify(report)).not.toContain("recipe")
})

journey("report by keyboard alone, and leave at each step", async ({ app }) => {
  await app.cloud()
  await app.start("--headless")
  await (await app.signInScreen()).signInAsColleague()
  const page = await app.window.page()
  await page.setViewportSize({ width: 700, height: 600 })
  // From right to left, the sidebar button lies elsewhere, and the frame still has to fit it
  // exactly.
  await page.evaluate(`document.documentElement.dir = "rtl"`)
  const picker = page.getByRole("region", { name: "Report a problem" })
  const dialog = page.getByRole("dialog", { name: "Report a problem" })
  const frame = page.getByTestId("report-frame")
  const button = page.getByRole("button", { name: "Show or hide the sidebar" })

  await button.focus()
  await openPicker(page)
  // The picker starts from the element that had the focus.
  expect(await frame.boundingBox()).toEqual(await button.boundingBox())
  await page.keyboard.press("Escape")
  await picker.waitFor({ state: "detached" })

  // One press is enough from here on, as the picker has been loaded by `openPicker`.
  await page.keyboard.press("Control+Shift+D")
  await page.keyboard.press("ArrowUp")
  await page.keyboard.press("Enter")
  await dialog.waitFor()
  await page.keyboard.type("It is gone")
  await page.keyboard.press("Escape")
  await dialog.waitFor({ state: "detached" })

  await page.keyboard.press("Control+Shift+D")
  await page.keyboard.press("Enter")
  await dialog.waitFor()
  expect(await dialog.getByLabel("What went wrong?").inputValue()).toBe("It is gone")
  await dialog.getByRole("button", { name: "Send", exact: true }).focus()
  await page.keyboard.press("Enter")
  await page.getByText("the report has arrived").waitFor()
})
