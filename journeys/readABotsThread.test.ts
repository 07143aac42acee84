/*
 * Drives a bot's thread through the page and, where many messages are needed, through the bot
 * client, which sends them without typing. The journeys follow what the reader sees: where reading
 * goes on, what keeps its place, and what comes back after a restart or a lost connection.
 * Disturbances are set on the cloud and stay until an empty one lifts them, so their order against
 * restarts and messages matters.
 */
import { expect } from "vitest"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { botClient } from "./driver/botClient.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/**
 * Starts the app and gives locators bound to its present page. After `app.end()` it has to be
 * called again, since the old locators belong to a page that is gone.
 */
async function openBots(app: OskaApp) {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1600, height: 760 })
  await page.getByRole("tab", { name: "Bots" }).click()
  const bots = page.getByRole("region", { name: "Bots" })
  return {
    page,
    // Matches only the beginning of the label, so that whatever follows the name there makes no
    // difference.
    open: (name: string) => bots.getByRole("button", { name: new RegExp(`^${name}`) }).click(),
    thread: page.getByRole("region", { name: "Thread with" }),
    newLine: page.getByText("New", { exact: true })
  }
}

journey(
  "read on where reading has ended, answer there, and find it read after a restart",
  async ({ app }) => {
    const { page, open, thread, newLine } = await openBots(app)
    await open("Market watcher")
    await expect.poll(() => newLine.count()).toBe(1)
    // Both edges have to lie strictly inside the scrolling area. With a view from 100 to 700, a
    // line from 690 to 710 doesn't count.
    const isInView = () =>
      newLine.evaluate((line) => {
        const view = line.closest("[data-chat-shell-scroll]")!.getBoundingClientRect()
        const { top, bottom } = line.getBoundingClientRect()
        return top > view.top && bottom < view.bottom
      })
    await expect.poll(isInView).toBe(true)
    await thread.getByRole("button", { name: "Morning prices: 5 times, nothing new" }).waitFor()

    await page.getByRole("button", { name: "To the end" }).click()
    const no = thread.getByRole("radio", { name: "No" })
    await no.click()
    await expect.poll(() => no.count()).toBe(0)

    const field = page.getByRole("textbox", { name: "Message" })
    await field.fill("Then watch the crabs.")
    await page.keyboard.press("Enter")
    await thread.getByText("Done. I keep an eye on it.").waitFor()
    // What was just written is still there, above what came of it.
    expect(await thread.getByText("Then watch the crabs.").isVisible()).toBe(true)
    await page.waitForTimeout(2000)
    await app.end()

    const again = await openBots(app)
    await again.open("Market watcher")
    await again.thread.getByText("Done. I keep an eye on it.").waitFor()
    expect(await again.newLine.count()).toBe(0)
  }
)

journey(
  "a reader stays where they are while the bot is at work, and is led to what is new",
  async ({ app }) => {
    await (await app.cloud()).answerAtOnce()
    const { page, thread } = await openBots(app)
    await thread.getByText("What did we pay for the tables").waitFor()
    const { threads } = botClient(page)
    const standing = await threads.state.query({ botId: OSKA_BOT_ID })
    // Only a standing of kind `ready` carries the state from which the thread's id is read.
    if (standing.kind !== "ready") throw new Error("The chief doesn't run")
    const threadId = standing.state.orchestrator.id
    // The text doubles as the idempotency key, so each message sent to the thread needs a text of
    // its own.
    const say = (text: string) =>
      threads.send.mutate({ botId: OSKA_BOT_ID, threadId, text, idempotencyKey: text })

    await page.getByText("What can you take off my hands?").scrollIntoViewIfNeeded()
    // Lets the scrolling settle, because the place measured next is compared exactly.
    await page.waitForTimeout(300)
    const placeOfQuestion = async () =>
      (await page.getByText("What did we pay for the tables").boundingBox())!.y
    const before = await placeOfQuestion()
    for (const text of ["One?", "Two?", "Three?"]) await say(text)
    // One digit is enough for three messages. The pattern would not match "12 new".
    const toNew = page.getByRole("button", { name: /^\d new$/ })
    await toNew.waitFor()
    expect(await placeOfQuestion()).toBe(before)

    await toNew.click()
    await expect.poll(() => thread.getByText("One?").isVisible()).toBe(true)
    await page.getByRole("navigation", { name: "Turns" }).getByRole("button").first().press("Enter")
    const focused = thread.locator("article:focus")
    await expect.poll(() => focused.textContent()).toContain("Three things to begin with")
  }
)

journey(
  "read what a bot has said and write to it while the service is away, also after a restart",
  async ({ app }) => {
    const cloud = await app.cloud()
    const { page, open, thread } = await openBots(app)
    const words = "640 euros for twelve"
    await thread.getByText(words).waitFor()
    await open("Market watcher")
    await page.locator('[aria-placeholder="Write to Market watcher"]').waitFor()
    // The thread has been shown once before this, so its words have to come back although the
    // service now answers 503.
    await cloud.disturb({ path: "bot-trpc", status: 503 })
    await open("Oska")
    await thread.getByText(words).waitFor()
    await page.getByText("Connecting again").waitFor()
    await page.getByRole("textbox", { name: "Message" }).fill("Who brings them?")
    await page.keyboard.press("Enter")
    await thread.getByText("Who brings them?").waitFor()
    await page.waitForTimeout(500)
    await app.end()

    // The disturbance still holds during this start. Both the old words and the unsent question
    // therefore have to appear without the service, and the answer comes only after it is lifted.
    const again = await openBots(app)
    await again.thread.getByText(words).waitFor()
    await again.thread.getByText("Who brings them?").waitFor()
    await cloud.disturb({})
    await again.thread.getByText("I look it up.").waitFor()
  }
)

journey("miss nothing after a sleep, nor when the thread is long", async ({ app }) => {
  const cloud = await app.cloud()
  await cloud.answerAtOnce()
  const { page, thread } = await openBots(app)
  await thread.getByText("What did we pay for the tables").waitFor()
  const { threads } = botClient(page)
  const standing = await threads.state.query({ botId: OSKA_BOT_ID })
  if (standing.kind !== "ready") throw new Error("The chief doesn't run")
  const threadId = standing.state.orchestrator.id
  // Stands in for the event that a browser fires when the network is back.
  const wake = () => page.evaluate(() => window.dispatchEvent(new Event("online")))
  const say = async (from: number, to: number) => {
    for (let number = from; number <= to; number++) {
      const text = `Number ${number}.`
      await threads.send.mutate({ botId: OSKA_BOT_ID, threadId, text, idempotencyKey: text })
    }
  }
  // The first wake falls while the stream is lost, so messages 1 to 30 are sent without the page
  // hearing of them. Only the second wake, after the disturbance is lifted, can fetch them.
  await cloud.disturb({ path: "stream.thread", isLost: true })
  await wake()
  await say(1, 30)
  await cloud.disturb({})
  await wake()
  await thread.getByText("Number 30.").waitFor()
  // Behind 400 messages the thread goes on in another session.
  await say(31, 200)
  await thread.getByText("Number 200.").waitFor()

  // Reads upwards from the end and gathers what is on the page at each turn. The set absorbs lines
  // seen twice. The loop stops at "Number 1." or after 400 turns, so a size of 200 means that no
  // number was passed over.
  const found = new Set<string>()
  // The wheel scrolls what lies under the pointer, so the pointer has to be over the thread first.
  await page.mouse.move(700, 300)
  for (let turn = 0; turn < 400 && !found.has("Number 1."); turn++) {
    const shown = await thread.getByText(/^Number \d+\.$/).allTextContents()
    for (const text of shown.toReversed()) found.add(text)
    await page.mouse.wheel(0, -600)
    await page.waitForTimeout(40)
  }
  expect(found.size).toBe(200)
})
