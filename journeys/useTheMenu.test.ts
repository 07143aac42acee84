import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("open the settings from the menu, by keys alone", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const isMenuOpen = () => page.evaluate(`document.querySelector(":popover-open") !== null`)
  const composer = page.getByRole("textbox").first()
  await composer.fill("half a question")
  const openMenu = async () => {
    if (!(await isMenuOpen())) await page.keyboard.press("Alt")
    return isMenuOpen()
  }
  await expect.poll(openMenu).toBe(true)
  for (const key of ["f", "s", "Enter"]) await page.keyboard.press(key)
  await page.getByRole("dialog", { name: "Settings" }).waitFor()
  await page.keyboard.press("Escape")
  expect(await composer.innerText()).toContain("half a question")
})
