/*
 * A message makes the app remember something, then the settings are used to switch memories off,
 * correct one and delete another. After a restart, the same settings page must show all three
 * changes. Both visits go through openChatSettings.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openChatSettings(app: OskaApp) {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 1000 })
  await page.getByRole("button", { name: "Settings" }).click()
  await page.getByRole("button", { name: "Chat", exact: true }).click()
  return page
}

journey(
  "see what is remembered, correct it, delete some of it, and switch it off",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await (await app.cloud()).answerAtOnce()
    const first = await app.window.page()
    await first.getByRole("textbox", { name: "Message" }).fill("Remember that I live in Bergen")
    await first.keyboard.press("Enter")
    // The memory has to exist before the settings are opened to correct it.
    await first.getByRole("article").getByText("I'll remember that.").first().waitFor()

    const page = await openChatSettings(app)
    await page.getByRole("switch", { name: "Memories" }).click()
    await page.getByRole("link", { name: "Show memories" }).click()
    // Memories are already off here, and those that exist must still be listed and open to change.
    await page.getByText("Memories are off").waitFor()
    await page.getByRole("button", { name: "Edit “I live in Bergen”" }).click()
    await page.getByRole("dialog").getByRole("textbox").fill("I live in Oslo")
    await page.getByRole("button", { name: "Save" }).click()
    await page.getByRole("button", { name: "Delete “Works in a dairy”" }).click()
    await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click()
    // The entry must be gone from the page before the app ends, so that the deletion isn't cut
    // short.
    await page.getByText("Works in a dairy").waitFor({ state: "detached" })

    await app.end()
    await app.startSignedIn("--headless")
    const later = await openChatSettings(app)
    expect(await later.getByRole("switch", { name: "Memories" }).isChecked()).toBe(false)
    await later.getByRole("link", { name: "Show memories" }).click()
    await later.getByText("I live in Oslo").waitFor()
    // Counting doesn't wait. The memory about Oslo has appeared by now, so the list is loaded and
    // a zero means more than a page still empty.
    expect(await later.getByText("Works in a dairy").count()).toBe(0)
  }
)
