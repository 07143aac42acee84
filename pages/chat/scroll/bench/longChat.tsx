/*
 * Mounts an example chat in a bare page and puts three functions on the global object, where
 * chat.bench.ts calls them by name. openChat replaces the root that closeChat unmounts, so each
 * opening needs its closing before the next. An observer gathers the longest task in the
 * background until it is asked for.
 */
import { flushSync } from "react-dom"
import { createRoot, type Root } from "react-dom/client"
import { EnglishTexts } from "../../../i18n/index.ts"
import { SivoProvider } from "../../../design-system/index.ts"
import { ExampleChat } from "../examples/ExampleChat.tsx"
import { ExampleConversation } from "../examples/ExampleConversation.ts"
import "../../../design-system/styles.css"

const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
/**
 * Kept by turn count, so that repeated visits share one conversation and add no test data of their
 * own to the heap.
 */
const conversations = new Map<number, ExampleConversation>()
let root: Root | undefined

/** The milliseconds until a chat of that many turns, all of them loaded, stands in the page. */
function openChat(turnCount: number): number {
  const conversation = conversations.get(turnCount) ?? new ExampleConversation(turnCount, turnCount)
  conversations.set(turnCount, conversation)
  root = createRoot(document.getElementById("root")!)
  // The clock starts after the conversation and the root are made, so neither counts.
  const start = performance.now()
  // A plain render would only be scheduled, and the time would be taken before anything stood in
  // the page.
  flushSync(() =>
    root?.render(
      <EnglishTexts>
        <SivoProvider themeStore={themeStore}>
          <ExampleChat conversation={conversation} />
        </SivoProvider>
      </EnglishTexts>
    )
  )
  // A layout belongs to it.
  document.body.getBoundingClientRect()
  return performance.now() - start
}

const closeChat = (): void => root?.unmount()

let longestTaskMs = 0
new PerformanceObserver((list) => {
  for (const { duration } of list.getEntries()) longestTaskMs = Math.max(longestTaskMs, duration)
}).observe({ type: "longtask" })

Object.assign(globalThis, {
  openChat,
  closeChat,
  /** Of those since the last question; below 50 it is 0. */
  takeLongestTaskMs: () => {
    const taken = longestTaskMs
    // Asking also resets it, so a caller can discard what came before the part it measures.
    longestTaskMs = 0
    return taken
  }
})
