/*
 * Shows one bot's browser in two windows and hands the control to and fro between the user and the
 * bot. An app script that opens both windows is built once before the journey and removed after
 * it. What is typed in one window is read back from the browser's frame, to see who holds it at
 * that moment.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { afterAll, beforeAll, expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openBot } from "./driver/openBot.ts"
import { buildAppInTwoWindows } from "./fixtures/buildTwoWindows.ts"

const folder = mkdtempSync(join(tmpdir(), "two-windows-"))
let script: string
beforeAll(async () => {
  script = await buildAppInTwoWindows(folder)
})
afterAll(() => rmSync(folder, { recursive: true }))

const browser = (page: Page) => page.locator("iframe[title=Browser]").contentFrame()
const nameField = (page: Page) => browser(page).locator('[aria-label="Name"]')

/**
 * The click on the field comes last, so that the keys pressed next go to the bot's browser.
 */
async function takeOver(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Take over" }).click()
  await page.getByText("You drive").waitFor()
  await nameField(page).click()
}

journey(
  "sign in where a bot has stopped: once given back, no other window holds its browser",
  async ({ app }) => {
    app.script = script
    await app.startSignedIn("--headless")
    const one = await app.window.page()
    const pages = one.context().pages()
    // Both windows are pages of one context; the other is told apart by not being the first and by
    // its address.
    const other = pages.find((page) => page !== one && page.url().startsWith("https://app.oska"))!
    await openBot(one)
    await one.getByRole("textbox", { name: "Message" }).fill("Sign in to the market")
    await one.keyboard.press("Enter")
    await one.getByRole("button", { name: "Show the browser" }).click()
    await takeOver(one)
    await one.keyboard.type("nora")
    await expect.poll(() => nameField(one).innerText()).toBe("nora")
    // Leaves the bot's browser by keyboard; the focus must then be back on an element of the app's
    // own page.
    await one.keyboard.press("Shift+Escape")
    await expect.poll(() => one.evaluate(() => document.activeElement?.tagName)).toBe("DIV")

    await openBot(other)
    await other.getByText("You drive").waitFor()
    // Given back in the other window, so the first one has to learn of it too.
    await other.getByRole("button", { name: "Give back" }).click()
    await one.getByText("You drive").waitFor({ state: "detached" })
    await nameField(one).click()
    await one.keyboard.type("nobody")
    // Nothing visible happens when keys are ignored, so the letters get half a second to appear
    // before the name is read.
    await one.waitForTimeout(500)
    expect(await nameField(one).innerText()).toBe("nora")

    await takeOver(one)
    await other.getByText("You drive").waitFor()
    await one.keyboard.press("Tab")
    await browser(one)
      .locator("body")
      .evaluate((body) => {
        // The event carries its own clipboard data, so the computer's clipboard is neither read
        // nor changed. It bubbles, so listeners above the body hear it as well.
        const clipboardData = new DataTransfer()
        clipboardData.setData("text/plain", "herring")
        body.dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true }))
      })
    await one.keyboard.press("Enter")
    await browser(one).getByText("That worked.").waitFor()
    await one.getByRole("button", { name: "Give back" }).click()
    await one.getByText("I have done it in your browser.").waitFor()
    await one.getByRole("button", { name: "Computer", exact: true }).click()
    const signIns = one.getByRole("region", { name: "Signed in" })
    await signIns.getByText("harbourmarket.example").waitFor()
  }
)
