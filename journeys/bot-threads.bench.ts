/*
 * Measures how bot threads and portraits load the main thread and how long a thread takes to open,
 * each against a comparison with a factor. The pages are opened at first use and kept, so later
 * runs share them and their preparation stays out of the measured time. Chats and bots have an app
 * of their own each, so neither changes what the other shows.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "../scripts/benchPage.ts"
import type { Bench } from "../scripts/measure.ts"
import { botClient } from "./driver/botClient.ts"
import { ChatVisitor, longChat, onePageChat } from "./driver/ChatVisitor.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const [chatApp, botApp] = [await OskaApp.install(), await OskaApp.install()]

/**
 * A hundred times the turns may cost at most 1.5 times the milliseconds, which holds only if the
 * work hardly grows with the length of the thread.
 */
const [long, short] = [2000, 20]

export default [
  {
    name: `200 pieces of text in a thread of ${long} turns, against one of ${short}`,
    measure: () => measure(long, "write(200)"),
    limit: { times: 1.5, of: () => measure(short, "write(200)") },
    runs: 3
  },
  {
    name: `200 steps of scrolling in a thread of ${long} turns, against one of ${short}`,
    measure: () => measure(long, "scroll(200)"),
    limit: { times: 1.5, of: () => measure(short, "scroll(200)") },
    runs: 3
  },
  {
    name: "opening a thread seen before, against a chat of one page",
    measure: openThread,
    limit: { times: 1.5, of: openChat }
  },
  {
    name: "a bot's page at rest with its live portrait, against one with the still picture",
    measure: () => rest("live"),
    limit: { times: 1.1, of: () => rest("still") },
    runs: 1
  }
] satisfies Bench[]

let benchPage: Promise<Page> | undefined

/** Milliseconds of the main thread. */
async function measure(turns: number, act: string): Promise<number> {
  // The promise is kept, not the page, so a call that comes while the page is still opening waits
  // for the same one.
  const page = await (benchPage ??= openBenchPage("bots/thread/bench/index.html"))
  // This calls the bench page's own openThread, not the function below. It runs before the
  // measuring begins.
  await page.evaluate(`openThread(${turns})`)
  return measureMainThread(page, () => page.evaluate(act))
}

let visitor: Promise<ChatVisitor> | undefined

async function openChat(): Promise<number> {
  const chats = await (visitor ??= ChatVisitor.begin(chatApp))
  // The long chat comes first, so that opening the short one is a real change each time. Only the
  // second time is returned.
  await chats.open(longChat)
  return chats.open(onePageChat)
}

let botPage: Promise<Page> | undefined

/** The milliseconds from the press on its bot until the thread's end is on the screen. */
async function openThread(): Promise<number> {
  const page = await (botPage ??= fillThread())
  const bots = page.getByRole("region", { name: "Bots" })
  // Another bot's thread is opened first; otherwise a later run would press the bot that is
  // already shown.
  await bots.getByRole("button", { name: /^Oska/ }).click()
  await page.getByRole("region", { name: "Thread with Oska" }).getByText("stalls").first().waitFor()
  // The clock runs inside the page, so the way between the test and the browser is not counted.
  return bots.getByRole("button", { name: /^Code keeper/ }).evaluate(async (row, end) => {
    const start = performance.now()
    ;(row as HTMLElement).click()
    const isThere = () =>
      document.querySelector("[data-chat-shell-scroll]")?.textContent.includes(end)
    // Looks once a frame for the last message that fillThread has sent.
    while (!isThere()) await new Promise(requestAnimationFrame)
    // The frame that comes next is the one that shows it.
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, "Message 60 of 60")
}

/** Long enough for the portrait to blink. */
const restMs = 30_000

/** Milliseconds of the main thread while nobody does anything. */
async function rest(portrait: "live" | "still"): Promise<number> {
  const page = await (botPage ??= fillThread())
  const bots = page.getByRole("region", { name: "Bots" })
  await bots.getByRole("button", { name: /^Oska/ }).click()
  await page.getByRole("region", { name: "Thread with Oska" }).waitFor()
  // This has to happen before the other bot is opened, and for the still picture too: the page is
  // shared, and an earlier run may have named a graphics card.
  await page.evaluate(nameGraphicsCard, portrait === "live" ? "A graphics card" : "Software")
  await bots.getByRole("button", { name: /^Post office/ }).click()
  await page.getByRole("region", { name: "Thread with Post office" }).waitFor()
  // Until the canvas is visible, the still picture might be measured in place of the live one.
  if (portrait === "live") await page.locator("canvas:not(.opacity-0)").waitFor()
  // Whatever the page begins with is over by then.
  await page.waitForTimeout(5000)
  return measureMainThread(page, () => page.waitForTimeout(restMs))
}

/** The portrait lives only where there is a graphics card. Machines that measure have none. */
function nameGraphicsCard(name: string): void {
  // The function is sent to the page as text, so it can use nothing from this module but its
  // argument.
  const { prototype } = WebGL2RenderingContext
  // oxlint-disable-next-line typescript/unbound-method -- called for its context below
  const { getParameter } = prototype
  const unmaskedRenderer = 37_446
  // A second call wraps the first one. The outermost answers, so the name given last counts;
  // questions about anything else go through to the browser.
  prototype.getParameter = function readParameter(parameter) {
    return parameter === unmaskedRenderer
      ? name
      : (Reflect.apply(getParameter, this, [parameter]) as unknown)
  }
}

async function fillThread(): Promise<Page> {
  await (await botApp.cloud()).answerAtOnce()
  await botApp.startSignedIn("--headless")
  const page = await botApp.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  await page.getByRole("tab", { name: "Bots" }).click()
  const { threads } = botClient(page)
  const standing = await threads.state.query({ botId: "code-keeper" })
  const threadId = standing.kind === "ready" ? standing.state.orchestrator.id : ""
  for (let number = 1; number <= 60; number++) {
    const text = `Message ${number} of 60`
    // Each is awaited before the next, which keeps the thread in the order 1 to 60. The text is
    // different each time and so serves as the key too: no message passes for a repeat of another.
    await threads.send.mutate({ botId: "code-keeper", threadId, text, idempotencyKey: text })
  }
  return page
}
