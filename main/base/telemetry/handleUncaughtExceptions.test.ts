/*
 * Emits uncaught exceptions by hand and checks that each reaches the sink once, although the sink
 * itself fails in two ways.
 */
import { expect, it } from "vitest"
import { installEventSink } from "./eventSink.ts"
import { handleUncaughtExceptions } from "./handleUncaughtExceptions.ts"

it("reports what nobody has caught once, also when the report fails", () => {
  const others = process.listeners("uncaughtException")
  // The test runner's own listeners would take the emitted errors for real failures; they come
  // back at the end.
  process.removeAllListeners("uncaughtException")
  const told: unknown[] = []
  const stop = handleUncaughtExceptions()
  const stopSink = installEventSink({
    capture() {},
    gauge() {},
    track() {},
    captureFatal(error) {
      told.push(error)
      // As if the report itself failed somewhere later.
      process.emit("uncaughtException", new Error("The report"))
      // Caught by the handler, which then resets its flag; otherwise "Second" would be ignored.
      throw new Error("The reporter")
    }
  })
  const first = new Error("First")
  const second = new Error("Second")
  process.emit("uncaughtException", first)
  process.emit("uncaughtException", second)
  expect(told).toEqual([first, second])
  stop()
  stopSink()
  for (const other of others) process.on("uncaughtException", other)
})
