import { setTimeout } from "node:timers/promises"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"

journey(
  "open one of the service's apps: it takes keys, and its links open in the browser",
  async ({ app }) => {
    const opened = replaceSystemOpener(app)
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 1000 })
    await page.getByRole("button", { name: /Nora/ }).click()
    await page.getByRole("link", { name: "Apps" }).click()
    await page.getByText("Tide table").click()
    await app.window.isAt("/apps/tide-table")
    // The app has a browser of its own: only what it does can be seen from here.
    const follow = async () => {
      await page.mouse.click(1200, 900)
      // Past the list of harbours to the link.
      await page.keyboard.press("Tab")
      await page.keyboard.press("Tab")
      await page.keyboard.press("Enter")
      await setTimeout(500)
      return opened()[0]
    }
    await expect.poll(follow, { timeout: 50_000 }).toBe("https://tides.oska-cloud.example/")
    await app.window.isAt("/apps/tide-table")
  }
)
