import { describe, expect } from "vitest"
import { hasDisplayPrograms, startDisplay } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import { useKeyboard } from "../desktop-shell/x11/fixtures/useKeyboard.ts"
import { journey } from "./driver/journey.ts"

journey("reload the window with the keys for it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.evaluate("mark = true")
  const pressUntilReloaded = async () => {
    const isMarked = await page.evaluate("'mark' in window")
    if (isMarked) await page.keyboard.press("Control+r")
    return !isMarked
  }
  await expect.poll(pressUntilReloaded).toBe(true)
  await app.window.isShown()
})

describe.skipIf(!hasDisplayPrograms)("with a display", () => {
  journey("call the app from another program, with the keys for it", async ({ app }) => {
    const display = await startDisplay()
    try {
      const keyboard = await useKeyboard(display.env.DISPLAY)
      Object.assign(app.environment, { DISPLAY: display.env.DISPLAY, WAYLAND_DISPLAY: "" })
      await app.startSignedIn()
      const page = await app.window.page()
      const keysFromEverywhere = () => page.evaluate("desktopAPI.getResolvedShortcuts()")
      await expect.poll(keysFromEverywhere).toMatchObject({ showApp: [{ key: "k" }] })
      await app.window.minimize()
      await expect.poll(() => app.window.isMinimized()).toBe(true)
      await keyboard.press("ControlLeft", "AltLeft", "KeyK")
      await expect.poll(() => app.window.isMinimized()).toBe(false)
    } finally {
      await app.end()
      display.close()
    }
  })
})
