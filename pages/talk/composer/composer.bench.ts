/*
 * Measures how long the composer keeps the main thread busy for a key and for a large paste. Each
 * bench takes its limit from a bare editor view given the same input, so it is relative to the
 * machine it runs on. All measurements share one page, and each begins by opening its editor anew
 * in it.
 */
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import type { Bench } from "#scripts/measure.ts"

type EditorName = "openComposer" | "openBareView"

let opened: Promise<Page> | undefined
/**
 * Keeps the promise, not the page, so calls that come before the page is ready wait for the same
 * one.
 */
const open = () => (opened ??= openBenchPage("talk/composer/bench/index.html"))

const KEYS = 40
const sentence = "Every morning the keeper walks down to the boats and counts them twice. "
/**
 * 399 characters and a line break make 400, so 50 paragraphs come to about 20,000 and 250 to about
 * 100,000.
 */
const paragraph = sentence.repeat(6).slice(0, 399)
const drafts = {
  "50 paragraphs": Array.from({ length: 50 }, () => paragraph).join("\n"),
  "one paragraph": sentence.repeat(300).slice(0, 20_000)
}
const pastedText = Array.from({ length: 250 }, () => paragraph).join("\n")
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
  const page = await open()
  await page.evaluate(`${editor}(${JSON.stringify(draft)})`)
  // Typed before measuring, so the cost of the first keys stays out of the result.
  await page.keyboard.type("warm")
  return (await measureMainThread(page, () => page.keyboard.type("x".repeat(KEYS)))) / KEYS
}

async function measurePaste(editor: EditorName, clipboard: object): Promise<number> {
  const page = await open()
  await page.evaluate(`${editor}("")`)
  return await measureMainThread(page, () => page.evaluate(`paste(${JSON.stringify(clipboard)})`))
}
