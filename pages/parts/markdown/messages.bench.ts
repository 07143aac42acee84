/*
 * Measures what it costs to show Markdown answers that arrive in chunks and to colour TypeScript
 * that grows. The answer benches call functions by name inside a browser page and count its main
 * thread; the colouring benches run in this process. Except for the one on the longest task, they
 * share a page that the first of them opens. A limit is either a plain number or a factor on a
 * second measurement, which runs the rival or a shorter text through the same helper.
 */
import { ShikiStreamTokenizer } from "@shikijs/stream"
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "#scripts/benchPage.ts"
import { type Bench, timed } from "#scripts/measure.ts"
import { codeTheme } from "../../../workers/code-colours/codeTheme.ts"
import { GrowingCode } from "../../../workers/code-colours/GrowingCode.ts"
import { loadLanguage } from "../../../workers/code-colours/loadLanguage.ts"
import { createAnswer } from "./fixtures/createAnswer.ts"

const CHUNK_COUNT = 500
const answer = createAnswer(50_000)

/**
 * Holds the promise and not the page, so a caller that comes while the page is still opening waits
 * for the same one.
 */
let opened: Promise<Page> | undefined
const open = () => (opened ??= openBenchPage("parts/markdown/bench/index.html"))

/** Everything that the page's main thread does for an answer. */
async function measureAnswer(
  stream: "streamOurs" | "streamTheirs",
  text = answer
): Promise<number> {
  const page = await open()
  return await measureMainThread(page, () => runIn(page, stream, text))
}

/**
 * The new page starts without the long tasks that earlier benches left behind; the shared one only
 * lends its browser and its address. The longest task is read once the run is over.
 */
async function measureLongestTask(): Promise<number> {
  const first = await open()
  const page = await first.context().browser()!.newPage()
  await page.goto(first.url())
  await runIn(page, "streamOurs")
  const longest = await page.evaluate<number>("getLongestTaskMs()")
  await page.close()
  return longest
}

async function runIn(page: Page, stream: string, text = answer): Promise<void> {
  // Keeps the chunks the same size whatever the length: a text half as long as the answer comes in
  // 250 chunks, not 500.
  const chunkCount = Math.round((CHUNK_COUNT * text.length) / answer.length)
  // A string is evaluated as an expression in the page, so the text has to become a literal;
  // `JSON.stringify` escapes its quotes and line breaks.
  await page.evaluate(`${stream}(${JSON.stringify(text)}, ${chunkCount})`)
}

/** What the browser lays out as one piece. */
const longTexts = {
  "one paragraph": "Words of a paragraph that goes on, and **some** are bold. ".repeat(900),
  "one table": `| a | b |\n|---|---|\n${"| a cell | another *cell* |\n".repeat(1900)}`
}

/**
 * The functions together are longer than 10,000 characters, so the cut sets the exact size, and it
 * may fall in the middle of one.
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

/**
 * Loading the language happens before the clock starts. Each chunk is awaited before the next, so
 * 10,000 characters make 500 steps in order.
 */
async function colourInChunks(
  createReader: () => Promise<(chunk: string) => unknown>
): Promise<number> {
  const read = await createReader()
  return timed(async () => {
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
    measure: () => measureAnswer("streamOurs"),
    limit: { times: 0.5, of: () => measureAnswer("streamTheirs") }
  },
  ...Object.entries(longTexts).map(([name, text]) => ({
    name: `messages: 50 KB of ${name}, against 25 KB`,
    measure: () => measureAnswer("streamOurs", text),
    limit: {
      times: 2.5,
      // Twice the text in twice the chunks: work in proportion to the length gives a factor of 2,
      // quadratic work about 4, so 2.5 tells them apart.
      of: () => measureAnswer("streamOurs", text.slice(0, text.length / 2))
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
