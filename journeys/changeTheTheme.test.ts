/*
 * Chooses the dark theme in the account menu and checks that it survives a restart.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("choose the dark theme: it is still dark after a restart", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.getByRole("button", { name: "Nora Lindqvist" }).click()
  await page.getByRole("radio", { name: "Dark" }).click()
  // Asks for the window's page on each call, so the same check works after the restart, when the
  // first page is gone.
  const background = async () =>
    (await app.window.page()).evaluate("getComputedStyle(document.documentElement).colorScheme")
  await expect.poll(background).toBe("dark")
  await app.end()
  await app.start("--headless")
  await expect.poll(background).toBe("dark")
})
