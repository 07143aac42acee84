import type { ReactNode } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { Streamdown } from "streamdown"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../chat/WendleMarkdown.tsx"
import { SivoQuorvelMarkdown } from "../SivoQuorvelMarkdown.tsx"
import { WrittenMarkdown } from "../streaming/StreamingMarkdown.tsx"
import "../../../base/design-system/styles.css"

/** Draws the text after every chunk and lets the page lay it out, each time in a task of its own. */
async function stream(
  text: string,
  chunkCount: number,
  draw: (text: string, isDone: boolean) => ReactNode
): Promise<void> {
  startedAt = performance.now()
  const root = createRoot(document.getElementById("root")!)
  // As in the app, where the page and the place for the answer are there before its first words.
  flushSync(() => root.render(draw("", false)))
  await nextTask()
  for (let chunk = 1; chunk <= chunkCount; chunk++) {
    const end = Math.ceil((text.length * chunk) / chunkCount)
    flushSync(() => root.render(draw(text.slice(0, end), chunk === chunkCount)))
    document.body.getBoundingClientRect()
    await nextTask()
  }
  // Colours and formulas come a moment later.
  await new Promise((resolve) => setTimeout(resolve, 300))
  root.unmount()
}

function nextTask(): Promise<unknown> {
  const { port1, port2 } = new MessageChannel()
  return new Promise((resolve) => {
    port1.addEventListener("message", resolve, { once: true })
    port1.start()
    port2.postMessage(null)
  })
}

let startedAt = Infinity
let longestTaskMs = 0
new PerformanceObserver((list) => {
  for (const { startTime, duration } of list.getEntries()) {
    if (startTime >= startedAt) longestTaskMs = Math.max(longestTaskMs, duration)
  }
}).observe({ type: "longtask" })

Object.assign(globalThis, {
  streamOurs: (text: string, chunkCount: number) =>
    stream(text, chunkCount, (children, isDone) => (
      <EnglishTexts>
        <WendleMarkdown isDone={isDone}>{children}</WendleMarkdown>
      </EnglishTexts>
    )),
  streamTheirs: (text: string, chunkCount: number) =>
    stream(text, chunkCount, (children) => <Streamdown>{children}</Streamdown>),
  streamWritten: (text: string, chunkCount: number) =>
    stream(text, chunkCount, (children) => (
      <EnglishTexts>
        <WrittenMarkdown>{children}</WrittenMarkdown>
      </EnglishTexts>
    )),
  streamPlain: (text: string, chunkCount: number) =>
    stream(text, chunkCount, (children) => (
      <EnglishTexts>
        <SivoQuorvelMarkdown isDone={false}>{children}</SivoQuorvelMarkdown>
      </EnglishTexts>
    )),
  /** Of those over 50 ms; the browser counts no others. */
  getLongestTaskMs: () => longestTaskMs
})
