/*
 * Mounts the storage section on a bare page with as many sessions as a bench asks for. The count
 * lives outside React: openStorage changes it and tells the listeners, and the stage draws the
 * section for it, or nothing at 0.
 */
import { useSyncExternalStore } from "react"
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { SivoProvider } from "../../../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../../../base/i18n/index.ts"
import { aSession, aSnapshot, aWorktree } from "../examples/aSnapshot.ts"
import { aMeasuringProcess, ExampleStorage } from "../examples/ExampleStorage.tsx"
import "../../../../../base/design-system/styles.css"

/** Each has a worktree of its own, and every third one was started by the one before. */
function aFullDisk(count: number) {
  const ids = Array.from({ length: count }, (_, index) => `session-${index}`)
  // Sizes fall with the index, from 1,001,000 to 1,000,001 bytes of history for 1,000 sessions, so
  // sorting by size gives a known order. Among the starters, session-1 has started session-2.
  return aSnapshot({
    sessions: ids.map((id, index) =>
      aSession(id, {
        lastActivityAt: Date.now(),
        worktreeIds: [`notes/${id}`],
        historyBytes: 1e6 + count - index,
        ...(index % 3 === 2 && { startedBySessionId: ids[index - 1] })
      })
    ),
    worktrees: ids.map((id) => aWorktree(`notes/${id}`, [id], 5e6))
  })
}

let count = 0
const listeners = new Set<() => void>()

/**
 * Goes through 0 first, so that even the same count mounts a new section without old ticks. Each
 * step is flushed, or React could merge both and skip the empty one.
 */
function openStorage(next: number): void {
  for (const shown of [0, next]) {
    count = shown
    flushSync(() => listeners.forEach((listener) => listener()))
  }
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

const processes = new Map<number, ReturnType<typeof aMeasuringProcess>>()

/**
 * Makes the data for a count once and keeps it for later openings.
 */
function processFor(sessionCount: number) {
  const known = processes.get(sessionCount) ?? aMeasuringProcess(aFullDisk(sessionCount))
  processes.set(sessionCount, known)
  return known
}

function Stage() {
  const shown = useSyncExternalStore(subscribe, () => count)
  return (
    <main className="h-150 w-160 overflow-y-auto">
      {shown > 0 && <ExampleStorage key={shown} main={processFor(shown)} />}
    </main>
  )
}

createRoot(document.getElementById("root")!).render(
  <EnglishTexts>
    <SivoProvider themeStore={{ subscribe: () => () => {}, get: () => "light", set: () => {} }}>
      <Stage />
    </SivoProvider>
  </EnglishTexts>
)

// Lets the bench call it by name from outside the page's modules.
Object.assign(globalThis, { openStorage })
