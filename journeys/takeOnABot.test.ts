import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("take on a bot in one's own words, and let it go again, by keys alone", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const press = async (name: string, role: "button" | "menuitem" = "button") => {
    await page.getByRole(role, { name }).focus()
    await page.keyboard.press("Enter")
  }
  await page.getByRole("tab", { name: "Bots" }).click()
  await press("New bot")
  await press("Write it yourself")
  await page.keyboard.press("ControlOrMeta+a")
  await page.keyboard.type("Pip")
  await page.keyboard.press("Enter")
  await page.keyboard.type("watch our prices")
  await page.keyboard.press("Control+Enter")

  const row = page.getByRole("region", { name: "Bots" }).getByRole("button", { name: /^Pip/ })
  await page.getByRole("textbox", { name: "Message" }).waitFor()
  await row.focus()
  await page.keyboard.press("Shift+F10")
  await press("Archive…", "menuitem")
  await page.getByRole("dialog").getByText("Its documents stay").waitFor()
  await press("Archive bot")
  await expect.poll(() => row.count()).toBe(0)
})
