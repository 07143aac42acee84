/*
 * Measures a long chat in a real browser: how its opening time grows, how long a task blocks while
 * it is scrolled, and how much heap repeated visits leave behind. The first measurement builds the
 * bench page, serves it and launches the browser; the later ones reuse that page. They all drive
 * it through the global functions of longChat.tsx, and each visit closes its chat, so the next one
 * starts from an empty root.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type CDPSession, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { findBrowser } from "../../../desktop-shell/browser/findBrowser.ts"

/**
 * A turn is a question and its reply, so 1000 turns are the 2,000 messages named below, and 20
 * turns are the 40.
 */
const turnCount = 1000

interface OpenedPage {
  readonly page: Page
  readonly devTools: CDPSession
}
/**
 * Holds the promise and not the page, so that callers who overlap wait for one build and one
 * browser.
 */
let opened: Promise<OpenedPage> | undefined

async function openChat(turns: number): Promise<number> {
  const { page } = await (opened ??= openPage())
  const duration = await page.evaluate<number>(`openChat(${turns})`)
  await page.evaluate("closeChat()")
  return duration
}

/** With the wheel, as fast as anybody turns it. */
async function scrollToBeginning(): Promise<number> {
  const { page, devTools } = await (opened ??= openPage())
  await page.evaluate(`openChat(${turnCount})`)
  await page.waitForTimeout(500)
  // Discards the tasks of opening the chat, so that only those of scrolling are left to measure.
  await page.evaluate("takeLongestTaskMs()")
  const first = page.locator("[data-conversation-item-key='0 question']")
  // Older turns come into the page as it scrolls, so one gesture may not be enough. A positive
  // yDistance scrolls up.
  while ((await first.count()) === 0) {
    await devTools.send("Input.synthesizeScrollGesture", {
      x: 400,
      y: 300,
      yDistance: 20_000,
      speed: 20_000,
      gestureSourceType: "mouse"
    })
  }
  const longest = await page.evaluate<number>("takeLongestTaskMs()")
  await page.evaluate("closeChat()")
  return longest
}

async function measureHeapOfVisits(): Promise<number> {
  const { devTools } = await (opened ??= openPage())
  // A visit before the first reading creates what is made only once, such as the kept
  // conversation, so that it does not count as growth.
  await scrollToBeginning()
  const before = await measureHeap(devTools)
  for (let visit = 0; visit < 3; visit++) await scrollToBeginning()
  return (await measureHeap(devTools)) - before
}

async function measureHeap(devTools: CDPSession): Promise<number> {
  // Garbage is collected before the reading, or objects nobody holds any more would count as kept.
  for (let time = 0; time < 3; time++) await devTools.send("HeapProfiler.collectGarbage")
  const { usedSize } = await devTools.send("Runtime.getHeapUsage")
  // From bytes to the MB of the limit: 52,428,800 becomes 50.
  return usedSize / 2 ** 20
}

export default [
  {
    name: "chat: opening 2,000 loaded messages, against 40",
    measure: () => openChat(turnCount),
    limit: { times: 1.5, of: () => openChat(20) }
  },
  {
    name: "chat: longest task over 50 ms while 2,000 messages are scrolled to their beginning",
    measure: scrollToBeginning,
    limit: 50,
    runs: 1
  },
  {
    name: "chat: heap that three more visits add",
    measure: measureHeapOfVisits,
    unit: "MB",
    limit: 5,
    runs: 1
  }
] satisfies Bench[]

/** Built as the app's pages are: React's own checks would count otherwise. */
async function openPage(): Promise<OpenedPage> {
  const outDir = mkdtempSync(join(tmpdir(), "chat-bench-"))
  const input = resolve("pages/chat/scroll/bench/index.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  // Port 0 takes any free port, so the address has to be read back from resolvedUrls.
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage({ viewport: { width: 1200, height: 800 } })
  await page.goto(new URL("chat/scroll/bench/", server.resolvedUrls?.local[0]).href)
  return { page, devTools: await page.context().newCDPSession(page) }
}
