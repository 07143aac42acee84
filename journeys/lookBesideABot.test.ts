import type { Page } from "playwright"
import { expect } from "vitest"
import { enterWorkspace } from "./driver/enterWorkspace.ts"
import { journey } from "./driver/journey.ts"

async function openBots(page: Page): Promise<void> {
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Bots" }).click()
}

/** The plan of the market, in the tab where it runs. */
const stall = (page: Page, number: number) =>
  page
    .getByRole("tabpanel", { name: "Plan of the market" })
    .locator("iframe")
    .contentFrame()
    .locator("iframe")
    .contentFrame()
    .getByRole("button", { name: `Stall ${number}` })

const isTaken = (page: Page, number: number) => stall(page, number).getAttribute("aria-pressed")

journey("use an app of a bot beside its thread, also after a restart", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBots(page)
  await page.getByRole("textbox", { name: "Message" }).fill("Show me the market")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: "Open Plan of the market" }).click()
  await stall(page, 3).click()
  await expect.poll(() => isTaken(page, 3)).toBe("true")

  await page.getByText("Market watcher").first().click()
  await page.getByRole("heading", { name: "Market watcher" }).waitFor()
  expect(await page.getByRole("tab", { name: "Plan of the market" }).count()).toBe(0)

  await app.kill("main process")
  await app.startSignedIn("--headless")
  const restarted = await app.window.page()
  await openBots(restarted)
  await restarted.getByText("Oska", { exact: true }).first().click()
  await expect.poll(() => isTaken(restarted, 3)).toBe("true")
})

journey("use an app that a bot has put into the room of a project", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBots(page)
  await page.getByRole("button", { name: /^Regatta/ }).click()
  await page.locator('[aria-placeholder="Write to Regatta"]').click()
  await page.keyboard.type("@lead")
  await page.getByRole("option", { name: "Lead" }).waitFor()
  await page.keyboard.press("Enter")
  await page.keyboard.type("show us the market")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: "Plan of the market" }).click()
  await stall(page, 3).click()
  await expect.poll(() => isTaken(page, 3)).toBe("true")
})

journey(
  "meet another chief in the next workspace, without the first one's tabs",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await openBots(page)
    await page.getByRole("textbox", { name: "Message" }).fill("Show me the market")
    await page.keyboard.press("Enter")
    await page.getByRole("button", { name: "Open Plan of the market" }).click()
    const tab = page.getByRole("tab", { name: "Plan of the market" })
    await tab.waitFor()

    await enterWorkspace(page, "Studio", "Bookkeeping")
    await openBots(page)
    await page
      .getByRole("region", { name: "Thread with Oska" })
      .getByText("Chief of staff")
      .waitFor()
    expect(await tab.count()).toBe(0)

    await enterWorkspace(page, "Bookkeeping", "Studio")
    await openBots(page)
    await tab.waitFor()
  }
)
