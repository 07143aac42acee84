import { setTimeout as pause } from "node:timers/promises"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

journey("people present a deck step by step, by keys and clicks", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  await page.getByRole("textbox").first().fill("Write a canvas: a deck about cheese")
  await page.keyboard.press("Enter")
  await page.getByRole("region", { name: "Slide 1" }).waitFor()
  await page.getByRole("button", { name: "Present", exact: true }).click()

  const show = page.getByRole("dialog", { name: "Present" })
  const sees = (text: string) => show.locator("tspan", { hasText: text }).waitFor()
  const seesNo = (text: string) =>
    show.locator("tspan", { hasText: text }).waitFor({ state: "hidden" })
  await sees("Three cheeses")
  await page.keyboard.press("Space")
  await sees("What we made")
  await seesNo("Three cheeses")
  await seesNo("1,210 wheels")
  await show.click()
  await sees("1,210 wheels")
  await seesNo("Low Tide leads")
  await page.keyboard.press("ArrowRight")
  await sees("Low Tide leads")
  await page.keyboard.press("PageDown")
  await sees("From milk to cheese")
  // There is nothing after it.
  await page.keyboard.press("PageDown")
  // One step back is the slide before, as it was when it left.
  await page.keyboard.press("ArrowLeft")
  await sees("Low Tide leads")
  await page.keyboard.press("ArrowLeft")
  await seesNo("Low Tide leads")
  await page.keyboard.press("Home")
  await sees("Three cheeses")
  await page.keyboard.press("Escape")
  await show.waitFor({ state: "detached" })
  expect(await page.evaluate(() => document.fullscreenElement)).toBeNull()
  // The keys are where they were before it.
  expect(await page.evaluate(() => document.activeElement === document.body)).toBe(false)
  await page.getByRole("region", { name: "Slide 1" }).waitFor()

  await expect.poll(() => presentUnwatched(app)).toBe(true)
  await app.kill("main process")
  await app.startSignedIn("--headless")
  expect(await isFullScreen(app)).toBe(false)
})

/** A page that is watched by a tester never leaves its window. So nobody looks until it has had the time. */
async function presentUnwatched(app: OskaApp): Promise<boolean> {
  const page = await app.window.page()
  // Out of an earlier try.
  await page.keyboard.press("Escape")
  await page.getByRole("button", { name: "Slide 2" }).click()
  // The press is a while ago by then, but still counts.
  await page.evaluate(() => {
    const present = document.querySelector<HTMLElement>("button[aria-label=Present]")
    setTimeout(() => present?.click(), 1500)
  })
  await app.stopWatching()
  await pause(2500)
  return isFullScreen(app)
}

async function isFullScreen(app: OskaApp): Promise<boolean> {
  const page = await app.window.page()
  const protocol = await page.context().newCDPSession(page)
  const { bounds } = await protocol.send("Browser.getWindowForTarget")
  await app.stopWatching()
  return bounds.windowState === "fullscreen"
}
