import { describe, expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openTrayDesktop } from "./driver/openTrayDesktop.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

describe.skipIf(!TrayDesktop.isAvailable)("on a desktop with a tray", () => {
  journey("close the window, come back by the tray, and quit there", async ({ app }) => {
    const desktop = await openTrayDesktop(app)
    const { panel } = desktop
    await app.startSignedIn()
    const page = await app.window.page()
    await expect.poll(() => panel.labels()).toContain("Mark all as read")
    await page.evaluate("desktopAPI.closeWindow()")
    await expect.poll(() => desktop.showsOska()).toBe(false)

    // Another panel shows the icon as well.
    await panel.end()
    panel.appear()
    await panel.choose("Mark all as read")
    await expect.poll(() => panel.labels()).not.toContain("Mark all as read")
    await panel.choose("Open Oska")
    await expect.poll(() => desktop.showsOska()).toBe(true)
    await panel.choose("Quit")
    expect((await app.hasEnded()).exitCode).toBe(0)
  })

  journey("switch offers to record in the tray and in the settings alike", async ({ app }) => {
    const { panel } = await openTrayDesktop(app)
    await app.startSignedIn()
    const page = await app.window.page()
    const checked = () => panel.checkedLabels()
    const offer = "Offer to record calls"
    await expect.poll(checked).toContain(offer)
    const search = page.getByRole("combobox", { name: "Search settings" })
    const openSettings = async () => {
      await panel.choose("Settings")
      return search.isVisible()
    }
    await expect.poll(openSettings).toBe(true)
    await search.fill(offer)
    await page.keyboard.press("Enter")
    const ownSwitch = page.getByRole("switch", { name: offer })
    await expect.poll(() => ownSwitch.isChecked()).toBe(true)

    await panel.choose(offer)
    await expect.poll(() => ownSwitch.isChecked()).toBe(false)
    expect(await checked()).not.toContain(offer)
    await ownSwitch.press("Space")
    await expect.poll(checked).toContain(offer)
  })
})
