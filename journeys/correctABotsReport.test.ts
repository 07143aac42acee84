import type { Page } from "playwright"
import { expect } from "vitest"
import { botClient } from "./driver/botClient.ts"
import { journey } from "./driver/journey.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"

const LONG = { timeout: 20_000 }
const path = "bots/market-watcher/reports/last year/summer.md"

async function read(page: Page): Promise<string> {
  const answer = await botClient(page).documents.read.query({ path })
  return answer.kind === "document" && "text" in answer.body ? answer.body.text : answer.kind
}

/** What the bot does meanwhile. */
async function rewrite(page: Page, text: string): Promise<void> {
  const { documents } = botClient(page)
  const answer = await documents.read.query({ path })
  if (answer.kind === "missing") throw new Error("There is no report")
  await documents.save.mutate({ path, text, base: answer.version })
}

const editor = (page: Page) => page.getByRole("textbox", { name: "summer.md" })

async function begin(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Edit", exact: true }).click(LONG)
  await editor(page).getByText("rain").click()
  await page.keyboard.press("End")
}

journey(
  "correct a report that its bot changes, lose the app in the middle of a word, and settle it",
  { timeout: 120_000 },
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await openBot(page)
    await openBesideBot(page, "summer")
    await begin(page)
    await rewrite(page, "# Summer\n\nNine markets, and rain at all of them.\n")
    await page.keyboard.type(" Nobody had oyst")
    await page.getByText("changed elsewhere while you wrote").waitFor(LONG)
    await app.kill("main process")

    await app.startSignedIn("--headless")
    const later = await app.window.page()
    await openBot(later)
    await later.getByRole("tab", { name: "summer.md" }).click()
    await later.getByRole("button", { name: "Compare" }).click(LONG)
    const both = later.getByRole("tabpanel", { name: "summer.md" })
    await both.getByText("Nobody had oyst").waitFor(LONG)
    await both.getByText("Nine").first().waitFor()
    await later.getByRole("button", { name: "Keep mine" }).click()
    await expect.poll(() => read(later), LONG).toContain("Twelve markets, and rain at two of them.")
    expect(await read(later)).toContain("Nobody had oyst")
  }
)

journey("go on writing after the bot has deleted the report", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBot(page)
  await openBesideBot(page, "summer")
  await begin(page)
  await botClient(page).documents.delete.mutate({ path })
  await page.keyboard.type(" Nobody had oysters.")
  await page.getByRole("button", { name: "Make it anew" }).click(LONG)
  await expect.poll(() => read(page), LONG).toContain("Nobody had oysters.")
  await page.getByRole("button", { name: "Done" }).click()
  await page.getByRole("button", { name: "Edit", exact: true }).waitFor(LONG)
})
