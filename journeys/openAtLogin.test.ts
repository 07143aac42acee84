/*
 * Turns on opening at login, starts the app by the autostart entry this makes, and checks that it
 * waits in the tray without a window. Removing the entry by hand must then turn the switch off.
 * The order matters: the entry exists once the switch was pressed, and the app has to end before
 * the entry can start it.
 */
import { readdirSync, rmSync } from "node:fs"
import { join } from "node:path"
import { describe, expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openTrayDesktop } from "./driver/openTrayDesktop.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

describe.skipIf(!TrayDesktop.isAvailable)("on a desktop with a tray", () => {
  journey("have the app there after each login, and no more", async ({ app }) => {
    const desktop = await openTrayDesktop(app)
    const autostart = join(app.userData, "../autostart")
    const findSwitch = async () => {
      const page = await app.window.page()
      const search = page.getByRole("combobox", { name: "Search settings" })
      const openSettings = async () => {
        await page.keyboard.press("Control+Comma")
        return search.isVisible()
      }
      // The shortcut is pressed again on each try until the search field is there.
      await expect.poll(openSettings).toBe(true)
      await search.fill("autostart")
      await page.keyboard.press("Enter")
      return page.getByRole("switch", { name: "Open at login" })
    }

    await app.startSignedIn()
    const openAtLogin = await findSwitch()
    await openAtLogin.click()
    await expect.poll(() => readdirSync(autostart)).toHaveLength(1)
    const entry = join(autostart, readdirSync(autostart)[0]!)
    await app.end()

    app.startByEntry(entry)
    // Waits for the tray menu first. Without it, the next check would also pass while the app had
    // not started yet.
    await desktop.panel.labels()
    expect(await desktop.showsOska()).toBe(false)
    await desktop.panel.choose("Open Oska")
    await expect.poll(() => desktop.showsOska()).toBe(true)

    const openAtLoginNow = await findSwitch()
    await expect.poll(() => openAtLoginNow.isChecked()).toBe(true)
    rmSync(entry)
    // As it is when the user comes back from the system's settings.
    await (await app.window.page()).evaluate("window.dispatchEvent(new Event('focus'))")
    await expect.poll(() => openAtLoginNow.isChecked()).toBe(false)
  })
})
