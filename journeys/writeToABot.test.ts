/*
 * Plays whole sessions with the app and checks what reached the bot, not only what the window
 * shows. `write` types and waits for the message on the page; `readReceived` then asks through
 * `botClient` what arrived, while the journey with the cards looks into the inbox instead. Two
 * journeys send while the cloud is away, kill the main process and start the app again, so there
 * the order counts: cloud away, send, a short wait, kill, cloud back, start. Another has two
 * windows send while answers get lost.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { botClient } from "./driver/botClient.ts"
import { journey } from "./driver/journey.ts"
import { buildAppInTwoWindows } from "./fixtures/buildTwoWindows.ts"

/** What was typed last may be lost with a process; what is older is not. */
const aMoment = 400

/**
 * The placeholder names the bot, so waiting for it makes sure that Oska's page is the one in view.
 * What comes back is a locator, which looks for its element anew at each use: it still fits after
 * a switch to another bot.
 */
async function openBots(page: Page) {
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Bots" }).click()
  // Other pages have a composer, too.
  await page.locator('[aria-placeholder="Write to Oska"]').waitFor()
  return page.getByRole("textbox", { name: "Message" })
}

/**
 * Types into whatever has the focus, so a field must have been clicked before. The wait at the end
 * shows only that the page lists the message; it also passes while the cloud is away. `getByText`
 * takes parts of a text and ignores case, and two matches make the wait fail. So "From the first"
 * has to be written before "Once more from the first", not after it.
 */
async function write(page: Page, text: string): Promise<void> {
  await page.keyboard.type(text)
  await page.keyboard.press("Enter")
  await page.getByRole("article", { name: "You" }).getByText(text).waitFor()
}

/** What the bot has got from its user, with the names of the files. */
async function readReceived(page: Page, botId = OSKA_BOT_ID): Promise<readonly string[]> {
  const { threads, sessions } = botClient(page)
  const standing = await threads.state.query({ botId })
  // Inside `expect.poll` a throw is one more failed try, so after a start the polling goes on
  // until the bot is ready.
  if (standing.kind !== "ready") throw new Error(`The bot is ${standing.kind}`)
  const threadId = standing.state.orchestrator.id
  const { messages, botEvents } = await sessions.olderMessages.query({ botId, threadId, limit: 50 })
  return messages.flatMap(({ idempotencyKey = "", contentChunks }) => {
    // Only keys that begin with "user-" count as the user's messages. One without a key gets ""
    // and drops out too.
    if (!idempotencyKey.startsWith("user-")) return []
    const text = contentChunks.map((chunk) => (chunk.type === "text" ? chunk.text : "")).join("")
    // The files stand in the event under the same key, not in the text. Searching its JSON finds
    // each name wherever it is nested, and a message without an event gives no match. With a file
    // the result reads `Second, with a file "name":"ripening.csv"`.
    const files = JSON.stringify(botEvents[idempotencyKey] ?? "").match(/"name":"[^"]+"/g) ?? []
    return [[text, ...files].join(" ")]
  })
}

journey(
  "write without a connection, lose the app, and start it with one: all goes, in order, once",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    const field = await openBots(page)
    const cloud = await app.cloud()
    await cloud.goAway()
    await field.click()
    await write(page, "First of three")
    // The drop is made inside the page, because `DataTransfer` and `File` have to be the browser's
    // own objects. It bubbles, so that a listener further up than the field gets it as well.
    await field.evaluate((element) => {
      const dataTransfer = new DataTransfer()
      dataTransfer.items.add(new File(["hour,degrees"], "ripening.csv"))
      const place = { bubbles: true, cancelable: true }
      element.dispatchEvent(new DragEvent("drop", { ...place, dataTransfer }))
    })
    await page.getByRole("list", { name: "Attached files" }).getByText("ripening.csv").waitFor()
    await page.getByRole("button", { name: "Send", exact: true }).waitFor()
    await write(page, "Second, with a file")
    await write(page, "Third of three")
    // Without this wait the third message could be among what a killed process may lose.
    await page.waitForTimeout(aMoment)
    await app.kill("main process")

    // The cloud is back before the app starts, so whatever arrives now was kept on disk by the
    // process that was killed.
    await cloud.comeBack()
    await app.startSignedIn("--headless")
    const later = await app.window.page()
    const all = ["First of three", 'Second, with a file "name":"ripening.csv"', "Third of three"]
    // `toEqual` compares order and number, so a message that is missing, doubled or out of place
    // fails here.
    await expect.poll(() => readReceived(later)).toEqual(all)
    await openBots(later)
    for (const text of ["First of three", "Second, with a file", "Third of three"]) {
      const shown = later.getByRole("article", { name: "You" }).getByText(text)
      await expect.poll(() => shown.count()).toBe(1)
    }
  }
)

journey(
  "write in two windows while answers are lost: the bot has each message once",
  async ({ app }) => {
    const folder = mkdtempSync(join(tmpdir(), "two-windows-"))
    app.script = await buildAppInTwoWindows(folder)
    await app.startSignedIn("--headless")
    const one = await app.window.page()
    const pages = one.context().pages()
    // The context may hold further pages, so the address picks out the second window.
    const other = pages.find((page) => page !== one && page.url().startsWith("https://app.oska"))!
    const fields = [await openBots(one), await openBots(other)]
    const cloud = await app.cloud()
    // With its answer lost, a message may have arrived although its sender never hears of it.
    // Sending again is then right, and must not give the bot a second copy.
    await cloud.disturb({ path: "threads.send", isLost: true })
    await fields[0]!.click()
    await write(one, "From the first")
    await fields[1]!.click()
    await write(other, "From the second")
    await write(one, "Once more from the first")
    await one.waitForTimeout(3000)
    await cloud.disturb({})
    // Which window comes first is not settled, so the texts are compared sorted. The check after
    // the wait leaves them unsorted and holds only the two from the first window to their order.
    await expect
      .poll(async () => (await readReceived(one)).toSorted())
      .toEqual(["From the first", "From the second", "Once more from the first"])
    // What comes twice would come within the next tries.
    await one.waitForTimeout(5000)
    const received = await readReceived(one)
    expect(received).toHaveLength(3)
    expect(received.filter((text) => text.includes("the first"))).toEqual([
      "From the first",
      "Once more from the first"
    ])
    rmSync(folder, { recursive: true })
  }
)

/** What has the focus, in words. */
const focused = (page: Page) =>
  page.evaluate(() => document.activeElement?.textContent?.trim() ?? "")
/**
 * Polls, because the focus moves some time after the key. `/^$/` stands for an element without
 * text, such as the emptied field; the page's body would bring all its text along.
 */
const isFocused = (page: Page, text: RegExp) => expect.poll(() => focused(page)).toMatch(text)

/** A card that has just come takes no answer: the press was meant for the one before. */
const aCardsRest = 1000

journey("answer by keys alone, one card in words, and write on", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const field = await openBots(page)
  await page.getByRole("button", { name: "Market watcher Has a question" }).click()
  await page.locator('[aria-placeholder="Write to Market watcher"]').waitFor()
  await field.click()
  await page.keyboard.press("ArrowUp")
  await isFocused(page, /^Should I watch oysters/)
  await page.waitForTimeout(aCardsRest)
  // The card has the focus, yet the letters land in the message field. Enter then sends them as
  // the card's answer.
  await page.keyboard.type("Only on Fridays")
  await expect.poll(() => field.innerText()).toBe("Only on Fridays")
  await page.keyboard.press("Enter")
  await page.getByRole("region", { name: "Waiting for you" }).waitFor({ state: "detached" })
  await isFocused(page, /^$/)

  await page.getByRole("button", { name: "Code keeper Waits for 2 answers" }).click()
  await page.locator('[aria-placeholder="Write to Code keeper"]').waitFor()
  await field.click()
  await page.keyboard.press("ArrowUp")
  await isFocused(page, /^Begin a coding session/)
  // This Enter does not answer yet: it only brings "Allow once" into what has the focus. The next
  // one answers, and the focus goes on to the second card.
  await page.keyboard.press("Enter")
  await isFocused(page, /^Begin a coding session.*Allow once/)
  await page.waitForTimeout(aCardsRest)
  await page.keyboard.press("Enter")
  await isFocused(page, /^Keep the plugin/)
  await page.waitForTimeout(aCardsRest)
  await page.keyboard.press("Enter")
  await isFocused(page, /^$/)
  // No click comes before this, so the text reaches the field only if the last answer gave the
  // focus back.
  await page.keyboard.type("Thank you")
  await expect.poll(() => field.innerText()).toBe("Thank you")

  const { items } = await botClient(page).inbox.all.query()
  const answers = JSON.stringify(items.map(({ item }) => item))
  expect(answers).toContain('"text":"Only on Fridays"')
})

journey("quote a passage, and write on behind it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const field = await openBots(page)
  const words = page.getByRole("region", { name: "Thread with" }).getByText("640 euros for twelve")
  // Three clicks select the whole paragraph, which is what gets quoted.
  await words.click({ clickCount: 3 })
  await page.getByRole("button", { name: "Quote", exact: true }).click()
  await page.keyboard.type("Is that dear?")
  // The `s` flag lets the dot match line breaks between the quote and the question.
  await expect.poll(() => field.innerText()).toMatch(/^640 euros.*Is that dear\?$/s)
  await page.keyboard.press("Enter")
  // The field shows the quoted words, but the text that the bot gets has the mark `[quote 1]` in
  // their place.
  await expect.poll(() => readReceived(page)).toEqual(["[quote 1] Is that dear?"])
})

journey(
  "call a bot from the code home and lose the app on the way: the bot has the message, once",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 860 })
    await page.getByRole("tab", { name: "Code" }).click()
    await page.getByRole("textbox", { name: "Message" }).click()
    await page.keyboard.type("@mark")
    await page.getByRole("option", { name: /^Market watcher/ }).waitFor()
    // This Enter takes the bot from the list; the one after the cloud has gone sends the message.
    await page.keyboard.press("Enter")
    await page.keyboard.type("How dear is cod?")
    const cloud = await app.cloud()
    await cloud.goAway()
    await page.keyboard.press("Enter")
    await app.window.isAt("/bots/market-watcher")
    await page.waitForTimeout(aMoment)
    await app.kill("main process")

    await cloud.comeBack()
    await app.startSignedIn("--headless")
    const later = await app.window.page()
    await later.setViewportSize({ width: 1280, height: 860 })
    await expect.poll(() => readReceived(later, "market-watcher")).toEqual(["How dear is cod?"])
    await later.getByRole("article", { name: "You" }).getByText("How dear is cod?").waitFor()
    await later.getByRole("tab", { name: "Code" }).click()
    const field = later.getByRole("textbox", { name: "Message" })
    await field.waitFor()
    // The sent text must not come back as a draft in the field where it was written. An empty
    // editor can still yield a line break, hence the `trim`.
    expect((await field.innerText()).trim()).toBe("")
  }
)
