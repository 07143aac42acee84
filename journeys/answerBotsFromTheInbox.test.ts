/*
 * Works through the inbox of bots with the keyboard: three questions, a hire, a coding session, a
 * plugin and a notice. Half an answer is typed before the main process is killed, and has to be
 * there after the restart. The steps wait for the text of the focused element, since the focus
 * goes on to another row once an item is dealt with, and the next step begins there. At the end
 * the items are read through the client and compared with what was pressed.
 */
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
  // Only a bot that is ready has a state with the thread to write to, so any other kind ends the
  // journey here.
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

/** By Enter one goes on from a row to its card, which has keys of its own. */
async function openCard(page: Page, text: RegExp): Promise<void> {
  await page.keyboard.press("Enter")
  // Goes up from the focused element to the nearest section that lies within another one. The
  // focus may be on anything inside the card, so the text of the card is compared and not that of
  // the element.
  const readCard = () =>
    page.evaluate(() => document.activeElement?.closest("section section")?.textContent ?? "")
  await expect.poll(readCard).toMatch(text)
}

/** A press counts once a card has stood for a moment. */
const pressUntil = (page: Page, key: string, text: RegExp) =>
  expect
    .poll(async () => {
      // Looks before it presses: once the wanted element has the focus, one more press would act
      // on that.
      if (!text.test(await focused(page))) await page.keyboard.press(key)
      return focused(page)
    })
    .toMatch(text)

journey(
  "answer bots by keys alone, and find half an answer again after a kill",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    await askToWriteToFarmers(await app.window.page())
    const before = await openInbox(app)
    await isFocused(before, /^3 questions/)
    await openCard(before, /^3 questionsWhich day/)
    await pressUntil(before, "1", /^12/)
    await before.keyboard.press("2")
    await before.keyboard.type("Bring chee")
    // Nothing is sent before the kill. This pause is all the time the draft gets to be kept.
    await before.waitForTimeout(400)
    await app.kill("main process")

    await app.startSignedIn("--headless")
    // The app comes back to where it was.
    const page = await app.window.page()
    await isFocused(page, /^3 questions/)
    await openCard(page, /^3 questionsWhich day/)
    await pressUntil(page, "Tab", /^Bring chee$/)
    // The caret has to stand behind the text that was found again: "Bring chee" and "se" make the
    // "Bring cheese" that is expected below.
    await page.keyboard.press("End")
    await page.keyboard.type("se")
    await page.keyboard.press("Enter")
    await isFocused(page, /^Send answers/)
    await pressUntil(page, "Enter", /^Take on Post office/)

    // Another day for this one.
    await openCard(page, /^Take on Post office/)
    await pressUntil(page, "Tab", /^Later$/)
    await pressUntil(page, "Enter", /^Begin a coding session/)

    await openCard(page, /^Begin a coding session/)
    await pressUntil(page, "Tab", /^Deny/)
    // From the button to the field for the reason; what is typed there comes back as denialReason.
    await page.keyboard.press("Tab")
    await page.keyboard.type("Not today")
    await pressUntil(page, "Enter", /^Keep the plugin/)
    await openCard(page, /^Keep the plugin/)
    await pressUntil(page, "Enter", /^Connect/)

    await pressUntil(page, "ArrowDown", /^The prices of the week/)
    await openCard(page, /^The prices of the week/)
    const read = page.getByRole("region", { name: "Today" }).getByText(/^The prices of the week/)
    await expect
      .poll(async () => {
        // The notice has been read once it stands under Today, and no key is pressed after that.
        if ((await read.count()) === 0) await page.keyboard.press("Enter")
        return read.count()
      })
      .toBe(1)

    const items = await readItems(page)
    const find = (kind: InboxItem["kind"]) => items.find((item) => item.kind === kind)
    // One answer for each question, in their order. The first two were chosen by the keys 1 and 2
    // and have no text; the third was written and has no choice.
    const answers = [
      { choice: "Thursday", text: null },
      { choice: "20", text: null },
      { choice: null, text: "Bring cheese" }
    ]
    expect(items).toContainEqual(
      expect.objectContaining({ answer: { choice: null, text: null, answers } })
    )
    // Putting it off does not settle it: the item stays open and gets a time until which it rests.
    expect(find("hire")).toMatchObject({ status: "open", snoozedUntil: expect.any(Number) })
    expect(find("plugin")).toMatchObject({ answer: { choice: "save" } })
    expect(items).toContainEqual(
      expect.objectContaining({
        source: "code_session",
        decision: "deny",
        denialReason: "Not today"
      })
    )
    expect(find("notice")).toMatchObject({ status: "answered" })
  }
)
