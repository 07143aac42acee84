/*
 * Drives the wake signal with a bare event emitter and fake timers, through network changes, a
 * resume and the end of listening.
 */
import { EventEmitter } from "node:events"
import { expect, it, onTestFinished, vi } from "vitest"
import { desktopMainWakeSignal } from "./desktopMainWakeSignal.ts"

it("tells of the end of a sleep, and of a network that comes back", () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const power = new EventEmitter<{ suspend: []; resume: [] }>()
  let isOnline = true
  const heard: string[] = []
  const wakeSignal = desktopMainWakeSignal({ power, isOnline: () => isOnline })
  const stop = wakeSignal((reason) => heard.push(reason))
  const pass = (online: boolean): void => {
    isOnline = online
    // A minute holds twelve polls of 5000 ms, but only the first can see a change, so a network
    // that returns is told once.
    vi.advanceTimersByTime(60_000)
  }

  pass(true)
  expect(heard).toEqual([])
  pass(false)
  pass(true)
  power.emit("resume")
  expect(heard).toEqual(["online", "wake"])

  stop()
  pass(false)
  pass(true)
  power.emit("resume")
  expect(heard).toHaveLength(2)
})
