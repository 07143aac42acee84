/*
 * Measures the main-thread time that a key and a paste cost in the composer, and limits it to a
 * multiple of what a bare view needs for the same work. The measurements share one browser page,
 * which is built, served and opened on first use. Each one opens its editor afresh, and
 * measureThread reads the thread's task time before and after the action, so two of them must not
 * overlap.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type CDPSession, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { findBrowser } from "../../../desktop-shell/browser/findBrowser.ts"

/**
 * Names of functions in the bench page. They are written into evaluated source, so they have to
 * match the names there.
 */
type EditorName = "openComposer" | "openBareView"

const KEYS = 40
const sentence = "Every morning the keeper walks down to the boats and counts them twice. "
/**
 * With its line break a paragraph takes 400 characters: 50 of them make 19,999 and 250 make
 * 99,999.
 */
const paragraph = sentence.repeat(6).slice(0, 399)
const drafts = {
  "50 paragraphs": Array.from({ length: 50 }, () => paragraph).join("\n"),
  "one paragraph": sentence.repeat(300).slice(0, 20_000)
}
const pastedText = Array.from({ length: 250 }, () => paragraph).join("\n")
/**
 * The dot stops at line breaks, so each line becomes a paragraph of its own.
 */
const pastedHtml = pastedText.replace(/.+/g, "<p>$&</p>").replaceAll("boats", "<b>boats</b>")

export default [
  ...Object.entries(drafts).map(([name, draft]): Bench => ({
    name: `a key in a draft of 20,000 characters, ${name}`,
    measure: () => measureKey("openComposer", draft),
    limit: { times: 1.5, of: () => measureKey("openBareView", draft) }
  })),
  ...Object.entries({
    text: { "text/plain": pastedText },
    "formatted text": { "text/plain": pastedText, "text/html": pastedHtml }
  }).map(([name, clipboard]): Bench => ({
    name: `a paste of 100,000 characters, ${name}`,
    measure: () => measurePaste("openComposer", clipboard),
    limit: { times: 2, of: () => measurePaste("openBareView", clipboard) }
  }))
] satisfies Bench[]

/** Milliseconds of the main thread for one real key, until it is painted. */
async function measureKey(editor: EditorName, draft: string): Promise<number> {
  // The promise itself is kept, so a call that comes while the page is still opening waits for the
  // same one.
  const { page } = await (opened ??= open())
  await page.evaluate(`${editor}(${JSON.stringify(draft)})`)
  // Typed before the clock starts, so the costs of the very first keys stay out of the result.
  await page.keyboard.type("warm")
  return (await measureThread(() => page.keyboard.type("x".repeat(KEYS)))) / KEYS
}

async function measurePaste(editor: EditorName, clipboard: object): Promise<number> {
  const { page } = await (opened ??= open())
  await page.evaluate(`${editor}("")`)
  return await measureThread(() => page.evaluate(`paste(${JSON.stringify(clipboard)})`))
}

/** What the thread does, not how long other programs keep it waiting. */
async function measureThread(act: () => Promise<unknown>): Promise<number> {
  const { page, devTools } = await (opened ??= open())
  const taskSeconds = async () => {
    // Waits for a frame and then for a task after it, so that the painting is counted too.
    await page.evaluate("new Promise((done) => requestAnimationFrame(() => setTimeout(done)))")
    const { metrics } = await devTools.send("Performance.getMetrics")
    // A missing metric gives NaN instead of a time that looks plausible.
    return metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN
  }
  const before = await taskSeconds()
  await act()
  // The metric is in seconds: from 1.25 to 1.5 makes 250 milliseconds.
  return 1000 * ((await taskSeconds()) - before)
}

let opened: Promise<{ readonly page: Page; readonly devTools: CDPSession }> | undefined

async function open() {
  const outDir = mkdtempSync(join(tmpdir(), "composer-bench-"))
  const input = resolve("pages/chat/composer/bench/index.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const page = await browser.newPage()
  await page.goto(new URL("chat/composer/bench/", server.resolvedUrls?.local[0]).href)
  const devTools = await page.context().newCDPSession(page)
  // With threadTicks the durations count the thread's own running time, not the time on the clock.
  await devTools.send("Performance.enable", { timeDomain: "threadTicks" })
  return { page, devTools }
}
