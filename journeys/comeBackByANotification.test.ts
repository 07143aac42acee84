import { describe, expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openTrayDesktop } from "./driver/openTrayDesktop.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

describe.skipIf(!TrayDesktop.isAvailable)("on a desktop with notifications", () => {
  journey("ask, close the window, and come back when the answer is there", async ({ app }) => {
    const desktop = await openTrayDesktop(app)
    await app.startSignedIn()
    const page = await app.window.page()
    // Closing hides the window only where an icon brings it back.
    await desktop.panel.labels()
    // It takes ten seconds to answer.
    await page.getByRole("textbox", { name: "Message" }).fill("The power went out last night")
    await page.keyboard.press("Enter")
    await page.waitForURL(/\/work\/.+/)
    const chat = await app.window.path()
    await page.evaluate("desktopAPI.closeWindow()")
    await app.stopWatching()

    await expect.poll(() => desktop.notices.count()).toBe(1)
    expect(await desktop.showsOska()).toBe(false)
    desktop.notices.click()
    await expect.poll(() => desktop.showsOska()).toBe(true)
    // Who has read the answer is not told of it any more.
    await expect.poll(() => desktop.notices.count()).toBe(0)
    await app.window.isAt(chat)
    expect(desktop.notices.textsBefore()[0]).toContain("about 4 hours")
  })
})
