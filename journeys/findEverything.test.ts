/*
 * Drives the app's search field by keyboard through five searches: a chat, a command on it, a bot,
 * a new bot and the settings. Each result is checked in the window before the next search begins.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey(
  "find an old chat by what was said in it, archive it, and run commands, by keys alone",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    const field = page.getByRole("combobox", { name: "Search and commands" })
    const row = page.getByRole("option", { selected: true })
    // Enter takes the selected option, so that one must match first; an earlier Enter could take
    // another. Waiting until the field is gone keeps the next shortcut from meeting a field that
    // is still open.
    const search = async (text: string, found: RegExp): Promise<void> => {
      await page.keyboard.press("ControlOrMeta+k")
      await field.waitFor()
      await page.keyboard.type(text)
      await row.filter({ hasText: found }).waitFor()
      await page.keyboard.press("Enter")
      await field.waitFor({ state: "detached" })
    }
    await page.getByRole("textbox", { name: "Message" }).waitFor()
    await search("#wood wool", /Cheese in the post/)
    await expect.poll(() => page.title()).toContain("Cheese in the post")
    await search("archive", /Archive this chat/)
    await expect.poll(() => page.title()).not.toContain("Cheese in the post")
    await search("+market", /Market watcher/)
    await page.getByRole("heading", { name: "Market watcher" }).first().waitFor()
    await search("+new", /New bot/)
    await page.getByRole("heading", { name: "New bot" }).waitFor()
    await search("settings", /Open settings/)
    await page.getByRole("dialog").getByText("Open at login").waitFor()
  }
)
