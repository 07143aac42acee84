/*
 * Plays a suspend and a resume against a session whose pause ends late and whose microphone fails
 * twice, and expects the recording to go on without asking for its end.
 */
import { EventEmitter } from "node:events"
import { expect, it, vi } from "vitest"
import { SleepWatch } from "./SleepWatch.ts"

// Takes the waiting out of the retries.
vi.mock("node:timers/promises", () => ({ setTimeout: async () => {} }))

it("goes on after a short sleep, though the pause was not over and the microphone comes late", async () => {
  const power = new EventEmitter()
  const paused = Promise.withResolvers<void>()
  // Two refusals, then success on the third attempt.
  const microphone = [false, false, true]
  const session = {
    isRecording: () => true,
    pauseRecording: () => paused.promise,
    resumeRecording: vi.fn<() => Promise<boolean>>(async () => microphone.shift()!),
    askForEnd: vi.fn<() => void>()
  }
  const watch = new SleepWatch(
    power as unknown as ConstructorParameters<typeof SleepWatch>[0],
    session
  )
  power.emit("suspend")
  power.emit("resume")
  // The pause is still open, so resuming now would be too early.
  expect(session.resumeRecording).not.toHaveBeenCalled()
  paused.resolve()
  await vi.waitFor(() => expect(microphone).toEqual([]))
  expect(session.askForEnd).not.toHaveBeenCalled()
  watch.stop()
})
