import { describe, expect, vi } from "vitest"
import { Connection } from "../desktop-shell/x11/Connection.ts"
import { hasDisplayPrograms, startDisplay } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { Panel } from "./driver/Panel.ts"

const hasDesktop = hasDisplayPrograms && KeyRing.isAvailable && Panel.isAvailable

describe.skipIf(!hasDesktop)("on a desktop with a tray", () => {
  journey("close the window, come back by the tray, and quit there", async ({ app }) => {
    const display = await startDisplay()
    const keyRing = await KeyRing.start()
    for (const [name, value] of Object.entries(keyRing.environment)) vi.stubEnv(name, value)
    Object.assign(app.environment, keyRing.environment, {
      DISPLAY: display.env.DISPLAY,
      WAYLAND_DISPLAY: ""
    })
    const panel = await Panel.start(app.environment)
    try {
      await app.startSignedIn()
      const page = await app.window.page()
      const desktop = await Connection.open(display.env.DISPLAY)
      // A page that is watched by a test always takes itself for seen.
      const isSeen = async () => {
        const windows = await desktop.readNumbers(desktop.root, "_NET_CLIENT_LIST")
        const classes = await Promise.all(windows.map((id) => desktop.read(id, "WM_CLASS")))
        return classes.some((name) => name.includes("Oska"))
      }
      await expect.poll(() => panel.labels(), { timeout: 20_000 }).toContain("Mark all as read")
      await page.evaluate("desktopAPI.closeWindow()")
      await expect.poll(isSeen, { timeout: 10_000 }).toBe(false)

      // Another panel shows the icon as well.
      await panel.end()
      panel.appear()
      await panel.choose("Mark all as read")
      await expect.poll(() => panel.labels(), { timeout: 10_000 }).not.toContain("Mark all as read")
      await panel.choose("Open Oska")
      await expect.poll(isSeen, { timeout: 10_000 }).toBe(true)
      await panel.choose("Quit")
      expect((await app.hasEnded()).exitCode).toBe(0)
    } finally {
      await app.end()
      await panel.close()
      await keyRing.stop()
      display.close()
      vi.unstubAllEnvs()
    }
  })
})
