import type { Page } from "playwright"
import { expect } from "vitest"
import { readInbox, type InboxItem } from "#shared/records/bots/InboxItem.ts"
import { botClient } from "./driver/botClient.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openInbox(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByRole("button", { name: /^Inbox/ }).focus()
  await page.keyboard.press("Enter")
  return page
}

async function askToWriteToFarmers(page: Page): Promise<void> {
  const { threads } = botClient(page)
  const botId = "market-watcher"
  const standing = await threads.state.query({ botId })
  if (standing.kind !== "ready") throw new Error(`The bot is ${standing.kind}`)
  await threads.send.mutate({
    botId,
    threadId: standing.state.orchestrator.id,
    text: "Please write to the farmers",
    idempotencyKey: "farmers"
  })
}

const readItems = async (page: Page): Promise<readonly InboxItem[]> =>
  readInbox((await botClient(page).inbox.all.query()).items.map(({ item }) => item))

const focused = (page: Page) => page.evaluate(() => document.activeElement?.textContent ?? "")
const isFocused = (page: Page, text: RegExp) => expect.poll(() => focused(page)).toMatch(text)

/** A press counts once a card has stood for a moment. */
const pressUntil = (page: Page, key: string, text: RegExp) =>
  expect
    .poll(async () => {
      if (!text.test(await focused(page))) await page.keyboard.press(key)
      return focused(page)
    })
    .toMatch(text)

journey("answer bots by keys alone, and find half an answer again after a kill", async ({ app }) => {
  await app.startSignedIn("--headless")
  await askToWriteToFarmers(await app.window.page())
  const before = await openInbox(app)
  await isFocused(before, /^3 questions/)
  await before.keyboard.press("Enter")
  await isFocused(before, /^3 questionsWhich day/)
  await pressUntil(before, "1", /^12/)
  await before.keyboard.press("2")
  await before.keyboard.type("Bring chee")
  await before.waitForTimeout(400)
  await app.kill("main process")

  await app.startSignedIn("--headless")
  // The app comes back to where it was.
  const page = await app.window.page()
  await isFocused(page, /^3 questions/)
  await page.keyboard.press("Enter")
  await isFocused(page, /^3 questionsWhich day/)
  await pressUntil(page, "Tab", /^Bring chee$/)
  await page.keyboard.press("End")
  await page.keyboard.type("se")
  await page.keyboard.press("Enter")
  await isFocused(page, /^Send answers/)
  await pressUntil(page, "Enter", /^Take on Post office/)

  // Another day for this one.
  await page.keyboard.press("Enter")
  await isFocused(page, /^Take on Post office\?Answers/)
  await pressUntil(page, "Tab", /^Later$/)
  await pressUntil(page, "Enter", /^Begin a coding session/)

  await page.keyboard.press("Enter")
  await isFocused(page, /^Begin a coding session.*Deny/)
  await pressUntil(page, "Tab", /^Deny/)
  await page.keyboard.press("Tab")
  await page.keyboard.type("Not today")
  await page.keyboard.press("Enter")
  await isFocused(page, /^Keep the plugin/)
  await page.keyboard.press("Enter")
  await isFocused(page, /^Keep the plugin.*Throw away/)
  await pressUntil(page, "Enter", /^Connect Calendar/)

  await pressUntil(page, "ArrowDown", /^The prices of the week/)
  await page.keyboard.press("Enter")
  await isFocused(page, /^The prices of the week.*ReadEnter/)
  await page.screenshot({ path: "/tmp/bots4/end0.png" })
  await page.keyboard.press("Enter")
  await page.waitForTimeout(1500)
  await page.screenshot({ path: "/tmp/bots4/end.png" })
  console.log(await focused(page))
  const items = await readItems(page)
  console.log(items.filter(({ status, snoozedUntil }) => status !== "open" || snoozedUntil))
})
