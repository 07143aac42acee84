/*
 * Checks what `SessionEndGuard` does when the system ends the session, and in which order.
 * `aGuard` builds a guard whose collaborators write each step into one shared list, and the tests
 * compare that list after fake time has passed. The cases cover no recording, a recording that can
 * or can't be saved, an end that stays pending, and a repeated request.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { SessionEndGuard } from "./SessionEndGuard.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function aGuard({ isActive = false, pending = null as Promise<void> | null, fails = false }) {
  const steps: string[] = []
  const guard = new SessionEndGuard({
    session: {
      isActive: () => isActive,
      getPendingRecordingEnd: () => pending,
      async finalizeRecording() {
        // Noted before the throw, so a save that fails leaves the same steps as one that succeeds.
        steps.push("saved")
        if (fails) throw new Error("The disk is full")
      }
    },
    appState: { markSessionEnding: () => void steps.push("marked") },
    quit: () => void steps.push("quit")
  })
  const end = () =>
    guard.handleSessionEndWhileRecording(
      { defaultPrevented: false, preventDefault: () => void steps.push("held back") },
      async () => void steps.push("tasks settled")
    )
  return { steps, end }
}

const whole = ["marked", "held back", "saved", "tasks settled", "quit"]

it.each([
  { when: "nothing is recorded", of: {}, steps: [], taken: false },
  { when: "a meeting is recorded", of: { isActive: true }, steps: whole, taken: true },
  { when: "it can't be saved", of: { isActive: true, fails: true }, steps: whole, taken: true },
  {
    when: "the service never says its last word",
    of: { pending: new Promise<void>(() => {}) },
    steps: ["marked", "held back", "tasks settled", "quit"],
    taken: true
  }
])("ends the session in time when $when", async ({ of, steps, taken }) => {
  const guard = aGuard(of)
  // Checked before time moves on: the guard has to answer the system at once, while the saving
  // still runs.
  expect(guard.end()).toBe(taken)
  // Fake time, so even a promise that never settles costs no real wait. By then the guard must
  // have quit.
  await vi.advanceTimersByTimeAsync(25_000)
  expect(guard.steps).toEqual(steps)
})

it("saves once, however often the system asks", async () => {
  const { end, steps } = aGuard({ isActive: true })
  end()
  // Nothing is awaited between the two calls, so the second arrives while the first is still at
  // work.
  end()
  await vi.advanceTimersByTimeAsync(1)
  expect(steps.filter((step) => step === "saved" || step === "quit")).toEqual(["saved", "quit"])
})
