/*
 * Checks that stored values outlive the app, once after an orderly end and once after the main
 * process is killed in the midst of writing. Both journeys write through the page's storage
 * interface and read back after a new start.
 */
import { existsSync } from "node:fs"
import { join } from "node:path"
import { setTimeout } from "node:timers/promises"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

const inPage = async (app: OskaApp, expression: string): Promise<unknown> =>
  (await app.window.page()).evaluate(expression)

const aSecond = 1000
const textScale = `Number(getComputedStyle(document.documentElement).getPropertyValue("--text-scale"))`

journey("make the text larger: it is still larger after a restart", async ({ app }) => {
  await app.startSignedIn("--headless")
  await inPage(app, `desktopAPI.storage.setItem("font-size", "app", 19.5)`)
  await expect.poll(() => inPage(app, textScale)).toBe(1.5)
  await app.end()
  await app.startSignedIn("--headless")
  await expect.poll(() => inPage(app, textScale)).toBe(1.5)
})

journey("lose the main process while it writes: what it kept is whole", async ({ app }) => {
  const file = join(app.userData, "synced-store.json")
  await app.startSignedIn("--headless")
  // Writes every 5 ms a text that follows from its counter: at 12 it is “12” repeated 100,000
  // times. A mix of two writes would therefore not match its own count.
  await inPage(
    app,
    `void setInterval((value) => {
      value.text = String(++value.count).repeat(1e5)
      desktopAPI.storage.setItem("test", "app", value)
    }, 5, { count: 0 })`
  )
  await expect.poll(() => existsSync(file)).toBe(true)
  await setTimeout(aSecond)
  await app.kill("main process")
  await app.startSignedIn("--headless")
  const test = `desktopAPI.ready.then(() => desktopAPI.storage.getItem("test").scopes.app)`
  const { count, text } = (await inPage(app, test)) as { count: number; text: string }
  // Compares to a boolean, so a failure does not print the huge texts.
  expect(text === String(count).repeat(1e5)).toBe(true)
})
