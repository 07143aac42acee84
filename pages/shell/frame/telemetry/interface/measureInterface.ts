/*
 * Starts all measurements of the page and ties them to navigation. Each switch to another page
 * closes and sends what was counted on the one before, and the store of chats tells when an answer
 * is being written in the chat on screen. The functions that would stop the observers are not
 * kept.
 */
import { recordGauge } from "../../../../base/telemetry/index.ts"
import { chatAppStore } from "../../../../parts/chat-lists/index.ts"
import { observeColdStart } from "./coldStart.ts"
import { drainComposer, observeComposer } from "./composerLatency.ts"
import {
  endFrameWindows,
  flushDroppedFrames,
  observeDroppedFrames,
  setStreamingTurn
} from "./droppedFrames.ts"
import { currentSession, followNavigations } from "./sessions.ts"
import { observeSlowInteractions } from "./slowInteractions.ts"
import { startResourceSampler } from "./startResourceSampler.ts"

/** Measures how quickly the page answers, for as long as it lives. */
export function measureInterface(): void {
  const endColdStart = observeColdStart()
  // The frame windows close at the moment of the navigation before the counts go out. A replaced
  // entry doesn't get here.
  followNavigations((at) => {
    endColdStart()
    drainComposer()
    endFrameWindows(at)
    flushDroppedFrames()
  })
  observeSlowInteractions()
  observeComposer()
  observeDroppedFrames()
  followStreamingTurn()
  startResourceSampler(recordGauge, {})
}

/** Tells for which chat an answer is being written in front of the user. */
function followStreamingTurn(): void {
  let streaming: string | null = null
  const update = (): void => {
    const session = currentSession()
    const isStreaming = session !== null && session in chatAppStore.getState().isGeneratingByChatId
    const next = isStreaming ? session : null
    // A change in the store just after a navigation still sees the old address. Telling the same
    // chat again would reopen the frame window that the switch has closed.
    if (next === streaming) return
    streaming = next
    setStreamingTurn(next)
  }
  chatAppStore.subscribe(update)
  // By this event the address is the new one, which currentSession reads.
  navigation.addEventListener("currententrychange", update)
  update()
}
