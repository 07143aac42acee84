/*
 * Makes the page of a chat hang for real, gets rid of it by killing the page or the whole app, and
 * expects to land somewhere else with a usable message field. The path that hang returns is what
 * the new place is compared with.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { until } from "./driver/until.ts"

/** Asks something, and makes the page of the answer hang until the app has noticed. Gives its path. */
async function hang(app: OskaApp): Promise<string> {
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill("How long does soft cheese keep?")
  await page.keyboard.press("Enter")
  await page.getByRole("article", { name: "Assistant" }).waitFor()
  await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  const path = await app.window.path()
  // Splitting gives one piece more than there are matches: 1 for none, 2 for one. That does not
  // matter, as the number is just compared with the earlier one.
  const countHangs = () => app.log().split("still unresponsive").length
  const before = countHangs()
  // Not awaited, because the loop never ends. The catch takes the error that comes when the page
  // is killed under it.
  page
    .evaluate(() => {
      for (;;);
    })
    .catch(() => {})
  await until(async () => expect(countHangs()).toBeGreaterThan(before), 60_000)
  return path
}

journey(
  "leave a chat that hangs, also by a new start",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const first = await hang(app)
    await app.kill("page")
    await app.window.isShown()
    await (await app.window.page()).getByRole("textbox", { name: "Message" }).waitFor()
    expect(await app.window.path()).not.toBe(first)

    // The app has to work again after the first hang, since this one asks a new question in the
    // new page.
    const second = await hang(app)
    await app.kill("main process")
    await app.startSignedIn("--headless")
    await (await app.window.page()).getByRole("textbox", { name: "Message" }).waitFor()
    expect(await app.window.path()).not.toBe(second)
  },
  240_000
)
