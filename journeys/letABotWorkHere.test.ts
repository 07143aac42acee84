/*
 * Asks a bot to look into a folder, so that an agent on this computer does the work, and follows
 * it through questions, kills, archiving and notifications. Two permissions lie in the way:
 * somebody first answers the bot's card in the inbox, then the agent's own ask in the session. The
 * object from aBot handles the first, readAsks and allowAll the second. What happened is read from
 * the bot's thread, the session and overview.md in the folder.
 */
import { existsSync, readFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { describe, expect } from "vitest"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { readInbox, type InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { botClient } from "./driver/botClient.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { openTrayDesktop } from "./driver/openTrayDesktop.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { press } from "./driver/press.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

/** A bot that is to look into a folder of this computer. */
function aBot(page: Page, folder: string, botId = OSKA_BOT_ID) {
  const bots = botClient(page)
  // Reads the state afresh at each call, so polls see changes. It throws for a bot that is not
  // ready instead of giving an empty state.
  const readState = async () => {
    const standing = await bots.threads.state.query({ botId })
    if (standing.kind !== "ready") throw new Error(`The bot is ${standing.kind}`)
    return standing.state
  }
  const readItems = async () => readInbox((await readState()).inbox)
  // Finds open cards for this folder and no others. An answered card no longer counts, so in a
  // journey with two questions the second answer goes to the second card.
  const readCard = async () =>
    (await readItems()).find(
      (item): item is InboxItemOf<"approval"> =>
        item.kind === "approval" && item.folder === folder && item.status === "open"
    )
  return {
    readCard,
    readInbox: readItems,
    // Undefined until the bot has a thread for this folder, which is why the polls below use “?.”.
    readThread: async () => (await readState()).threads.find((thread) => thread.folder === folder),
    // Writes to the bot's orchestrator and not to the folder's thread. The key is new at each
    // call, so asking twice with the same text makes two requests.
    ask: async () =>
      bots.threads.send.mutate({
        botId,
        threadId: (await readState()).orchestrator.id,
        text: `Look into ${folder}`,
        idempotencyKey: crypto.randomUUID()
      }),
    // Waits for the card first, so it can be called right after ask. The card is then read once
    // more and must still be open.
    async answer(choice: "allow" | "deny") {
      await expect.poll(readCard).toBeDefined()
      const { inboxItemId } = (await readCard())!
      await bots.inbox.answer.mutate({ botId, inboxItemId, choice, text: null })
    }
  }
}

/** What agents of this computer want to know. */
const readAsks = async (page: Page) => (await codeClient(page).pendingAsks.list.query({})).asks

/** Lets them do what they ask for now. */
async function allowAll(page: Page): Promise<void> {
  // Does nothing when there are no asks, so it can be called again and again inside a poll.
  for (const { sessionId, callback } of await readAsks(page)) {
    const { callbackId } = callback
    const answer = { sessionId, callbackId, kind: "approval", result: { confirmed: true } } as const
    await codeClient(page).pendingAsks.answer.mutate(answer)
  }
}

journey("let a bot work in one folder, and read what came of it", async ({ app }) => {
  const folder = makeRepository(app)
  const written = join(folder, "overview.md")
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Code" }).click()
  const bot = aBot(page, folder)
  await bot.ask()
  await bot.answer("allow")
  await expect.poll(() => readAsks(page)).toHaveLength(1)
  await app.window.shows("Look into notes")
  const id = (await bot.readThread())!.localSessionId!
  expect((await codeClient(page).sessions.byId.query({ id })).cwd).toBe(folder)
  // The agent has asked but has no answer yet, so the file must not be there. It may appear after
  // allowAll.
  expect(existsSync(written)).toBe(false)
  await allowAll(page)
  const result = "There is one file here. The first one is notes.md. It has 1 lines."
  await expect
    .poll(async () => (await bot.readThread())?.lastReport)
    .toEqual({ headline: result, end: "done" })
  expect(readFileSync(written, "utf8")).toBe(`${result}\n`)
})

journey("see beside its thread what a bot does here, and allow it there", async ({ app }) => {
  const folder = makeRepository(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const bot = aBot(page, folder)
  await bot.ask()
  await bot.answer("allow")
  await page.getByRole("tab", { name: "Bots" }).click()
  const handedOver = page.getByRole("list", { name: "Handed over" })
  await handedOver.getByRole("button", { name: "Open" }).click()
  const session = page.getByRole("tabpanel", { name: "Look into notes" })
  const allow = session.getByRole("button", { name: "Allow once" })
  await allow.waitFor()
  // Allows it from the panel beside the thread instead of through allowAll, and the report must
  // reach the bot all the same.
  await press(allow)
  await expect.poll(async () => (await bot.readThread())?.lastReport?.end).toBe("done")
  await session.getByText("Changed overview.md").waitFor()
})

journey("lose the app again and again while a bot works: it is done once", async ({ app }) => {
  const folder = makeRepository(app)
  const restart = async (): Promise<Page> => {
    await app.kill("main process")
    await app.startSignedIn("--headless")
    return app.window.page()
  }
  await app.startSignedIn("--headless")
  const first = aBot(await app.window.page(), folder)
  await first.ask()
  await first.answer("allow")
  // The first kill comes after the bot's card was answered, the second after the agent's ask was.
  // The work has to go on from either point.
  const second = await restart()
  await expect.poll(() => readAsks(second)).toHaveLength(1)
  await allowAll(second)
  const page = await restart()
  const bot = aBot(page, folder)
  // Answers while it waits: a tool call that the kill cut off leads to a new ask, and without an
  // answer the end would never come.
  const readEnd = async () => {
    // What was cut off in the middle is asked again.
    await allowAll(page)
    return (await bot.readThread())?.lastReport?.end
  }
  await expect.poll(readEnd).toBe("done")
  const { id, localSessionId } = (await bot.readThread())!
  const told = (await bot.readInbox()).filter(({ aboutThreadId: about }) => about === id)
  // One card and one notice: neither the question nor the result was told again after the
  // restarts.
  expect(told.map(({ kind }) => kind)).toEqual(["approval", "notice"])
  const { sessions } = codeClient(page)
  const { projectId } = await sessions.byId.query({ id: localSessionId! })
  // The thread's project holds a single session, so no restart began another one.
  expect((await sessions.list.query({ projectId })).items).toHaveLength(1)
})

journey("archive a bot elsewhere: what it was doing here ends", async ({ app }) => {
  const folder = makeRepository(app)
  await app.startSignedIn("--headless")
  const botId = "market-watcher"
  const before = await app.window.page()
  const bot = aBot(before, folder, botId)
  await bot.ask()
  await bot.answer("allow")
  await expect.poll(() => readAsks(before)).toHaveLength(1)
  const id = (await bot.readThread())!.localSessionId!
  // The app is not running while the bot is archived, so it has to learn of that at its next
  // start.
  await app.kill("main process")

  const elsewhere = await OskaApp.install()
  // Must come before start: the second installation gets the environment of the same cloud, so
  // that it signs in where the bot lives.
  Object.assign(elsewhere.environment, (await app.cloud()).environment)
  await elsewhere.start("--headless")
  await (await elsewhere.signInScreen()).signIn()
  await botClient(await elsewhere.window.page()).kivets.archive.mutate({ botId })
  await elsewhere.remove()

  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const readSession = () => codeClient(page).sessions.byId.query({ id })
  await expect.poll(async () => (await readSession()).waitKind, { timeout: 60_000 }).toBe("idle")
  // Idle is not enough. The old ask must be gone too, and the file never written, since nobody
  // allowed it.
  expect(await readAsks(page)).toEqual([])
  expect(existsSync(join(folder, "overview.md"))).toBe(false)
})

describe.skipIf(!TrayDesktop.isAvailable)("on a desktop with notifications", () => {
  journey("hear of a bot's question with all windows closed, once", async ({ app }) => {
    const folder = makeRepository(app)
    const desktop = await openTrayDesktop(app)
    await app.startSignedIn()
    const page = await app.window.page()
    await desktop.panel.labels()
    const bot = aBot(page, folder)
    // The bot's client goes on working through this page, so closing the window must leave the
    // page alive.
    await page.evaluate("desktopAPI.closeWindow()")
    await expect.poll(() => desktop.showsOska()).toBe(false)
    await bot.ask()
    await expect.poll(() => desktop.notices.count()).toBe(1)
    desktop.notices.click()
    await expect.poll(() => desktop.showsOska()).toBe(true)
    // The click has to open the window at the inbox, and once the question is shown there, its
    // notification goes.
    await app.window.isAt("/code/inbox")
    await app.window.shows((await bot.readCard())!.prompt!)
    await expect.poll(() => desktop.notices.count()).toBe(0)
    expect(desktop.notices.textsBefore()[0]).toContain(`to look into ${folder}`)

    // Answered elsewhere, the next one goes from the screen.
    await bot.answer("deny")
    await page.evaluate("desktopAPI.closeWindow()")
    await expect.poll(() => desktop.showsOska()).toBe(false)
    await bot.ask()
    await expect.poll(() => desktop.notices.count()).toBe(1)
    await bot.answer("deny")
    await expect.poll(() => desktop.notices.count(), { timeout: 40_000 }).toBe(0)
  })
})
