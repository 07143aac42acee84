/*
 * Measures what streamed Markdown costs the browser's main thread, and how long code takes to
 * colour as it grows. The page benches share one built site and one browser, started by the first
 * that needs them; the colouring benches run in this process without a page. Most limits are
 * relative: a second measurement, of the other implementation or of half the text, is the
 * yardstick.
 */
import { ShikiStreamTokenizer } from "@shikijs/stream"
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { chromium, type Browser, type Page } from "playwright"
import { build, preview } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { timed } from "#scripts/measure.ts"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"
import { codeTheme } from "../../workers/code-colours/codeTheme.ts"
import { GrowingCode } from "../../workers/code-colours/GrowingCode.ts"
import { loadLanguage } from "../../workers/code-colours/loadLanguage.ts"
import { createAnswer } from "./fixtures/createAnswer.ts"

const CHUNK_COUNT = 500
const answer = createAnswer(50_000)

/**
 * Both hold promises, not results: callers that come while the browser or page is still opening
 * wait for the same one.
 */
let opened: Promise<{ readonly browser: Browser; readonly address: string }> | undefined
let warmPage: Promise<Page> | undefined

async function openPage(): Promise<Page> {
  const { browser, address } = await (opened ??= open())
  const page = await browser.newPage()
  await page.goto(address)
  return page
}

/** Everything that the page's main thread does for an answer. */
async function measureMainThread(
  stream: "streamOurs" | "streamTheirs",
  text = answer
): Promise<number> {
  // Both streams run in this one page, so that neither alone bears the cost of a first load.
  const page = await (warmPage ??= openPage())
  const devTools = await page.context().newCDPSession(page)
  // Counts what the thread does, not how long other programs keep it waiting.
  await devTools.send("Performance.enable", { timeDomain: "threadTicks" })
  const taskSeconds = async () => {
    const { metrics } = await devTools.send("Performance.getMetrics")
    // Without the metric the result is NaN, not a number that looks plausible.
    return metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN
  }
  const before = await taskSeconds()
  await runIn(page, stream, text)
  // The metric is a running total in seconds, hence the difference and the factor of 1000.
  const duration = 1000 * ((await taskSeconds()) - before)
  await devTools.detach()
  return duration
}

async function measureLongestTask(): Promise<number> {
  // A page of its own keeps earlier runs from warming up its scripts or adding their long tasks.
  const page = await openPage()
  await runIn(page, "streamOurs")
  const longest = await page.evaluate<number>("getLongestTaskMs()")
  await page.close()
  return longest
}

async function runIn(page: Page, stream: string, text = answer): Promise<void> {
  // Keeps the chunk size the same for texts of any length: half as long as the answer means 250
  // chunks instead of 500.
  const chunkCount = Math.round((CHUNK_COUNT * text.length) / answer.length)
  await page.evaluate(`${stream}(${JSON.stringify(text)}, ${chunkCount})`)
}

/** What the browser lays out as one piece. */
const longTexts = {
  "one paragraph": "Words of a paragraph that goes on, and **some** are bold. ".repeat(900),
  "one table": `| a | b |\n|---|---|\n${"| a cell | another *cell* |\n".repeat(1900)}`
}

/**
 * The functions come to more than 10,000 characters, so the cut leaves the last one unfinished.
 */
const code = Array.from(
  { length: 60 },
  (_, index) => `/** Adds what is left of ${index}. */
export function add${index}(a: number, b = "${index}"): string {
  const sum = a + Number(b) // as a number
  return \`\${sum} of \${[1, 2, 3].map((item) => item * ${index}).join()}\`
}
`
)
  .join("\n")
  .slice(0, 10_000)

async function colourInChunks(
  createReader: () => Promise<(chunk: string) => unknown>
): Promise<number> {
  // Created before the clock starts, so loading the language isn't counted.
  const read = await createReader()
  return timed(async () => {
    // Each of the 500 chunks is awaited before the next, as every step has to be coloured.
    for (let index = 0; index < code.length; index += 20) await read(code.slice(index, index + 20))
  })
}

async function createOurReader() {
  const growing = new GrowingCode((await loadLanguage("ts"))!, "ts")
  return (chunk: string) => growing.add(chunk)
}

async function createTheirReader() {
  const highlighter = (await loadLanguage("ts"))!
  const tokenizer = new ShikiStreamTokenizer({
    // Both know the same highlighter in another version.
    highlighter: highlighter as unknown as ShikiStreamTokenizer["options"]["highlighter"],
    lang: "ts",
    theme: codeTheme.name
  })
  return (chunk: string) => tokenizer.enqueue(chunk)
}

export default [
  {
    name: "messages: an answer of 50 KB in 500 chunks, on the main thread",
    measure: () => measureMainThread("streamOurs"),
    limit: { times: 0.5, of: () => measureMainThread("streamTheirs") }
  },
  ...Object.entries(longTexts).map(([name, text]) => ({
    name: `messages: 50 KB of ${name}, against 25 KB`,
    measure: () => measureMainThread("streamOurs", text),
    limit: {
      times: 2.5,
      // Work that grows in line with the text takes about twice as long for twice the length, and
      // quadratic work about four times. A factor of 2.5 tells them apart.
      of: () => measureMainThread("streamOurs", text.slice(0, text.length / 2))
    }
  })),
  {
    name: "messages: its longest task over 50 ms, in a fresh page",
    measure: measureLongestTask,
    limit: 50
  },
  {
    name: "messages: 10 KB of TypeScript, coloured after every 20 characters",
    measure: () => colourInChunks(createOurReader),
    limit: { times: 1.5, of: () => colourInChunks(createTheirReader) }
  }
] satisfies Bench[]

/** Built as the app's pages are: React's own checks would count otherwise. */
async function open() {
  const outDir = mkdtempSync(join(tmpdir(), "messages-bench-"))
  const input = resolve("pages/markdown/bench/index.html")
  await build({ logLevel: "error", build: { outDir, rolldownOptions: { input: { main: input } } } })
  // Port 0 lets the system pick a free one, so the address has to be read from the server
  // afterwards.
  const server = await preview({ logLevel: "error", build: { outDir }, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  const address = new URL("markdown/bench/", server.resolvedUrls?.local[0]).href
  return { browser, address }
}
