/*
 * Checks how events and errors travel to installed sinks, and which failed requests count as
 * refused uploads of events. What is tracked before a sink exists is held and handed over on
 * installation, until a sink marked as the last has come. The sinks live in module state that the
 * tests here share, so their order matters and a later test may meet events of an earlier one.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { captureException, captureMessage } from "./capture.ts"
import { isRefusedTelemetryUpload } from "./isRefusedTelemetryUpload.ts"
import { installTelemetrySink } from "./sink.ts"
import { track } from "./track.ts"

it("keeps what is told early for the sink, and describes whatever was thrown", () => {
  const told: unknown[] = []
  track(TrackingEventName.OPEN_CHAT, { chat_id: "a" })
  installTelemetrySink({
    // The stack differs from run to run, so just its presence is kept. The fields are laid flat
    // beside the level, to be compared in one object.
    report: ({ fields: { stack, ...fields }, ...report }) =>
      told.push({ ...report, ...fields, hasStack: stack !== undefined }),
    track: (name, properties) => told.push({ name, properties })
  })

  const circle = new RangeError("too far")
  // An error that is its own cause: whoever follows the causes has to stop somewhere.
  circle.cause = circle
  captureException(circle, { tags: { source: "test" } })
  // Anything can be thrown, so a plain object and `undefined` must give a readable message too.
  captureException({ reason: 1 })
  captureException(undefined)
  captureMessage("odd", { level: "warning", extra: { at: 2 } })
  expect(told).toMatchObject([
    { name: TrackingEventName.OPEN_CHAT, properties: { chat_id: "a" } },
    {
      level: "error",
      message: "RangeError: too far",
      hasStack: true,
      tags: { source: "test" },
      cause: { message: "RangeError: too far" }
    },
    { level: "error", message: 'Thrown: {"reason":1}', hasStack: false },
    { level: "error", message: "Thrown: undefined" },
    { level: "warning", message: "odd", extra: { at: 2 } }
  ])
})

const events = "https://oska.test/api/trpc/event.sendEventToDatalake"
// A batched request names its procedures in one path, parted by a comma that may be written as
// %2C. One procedure that isn't an event is enough to make the failure matter, as is a status such
// as 500 or an operation that the caller names.
it.each([
  { when: "events alone were refused", status: 403, url: events, isRefused: true },
  { when: "several were", status: 429, url: `${events}%2Cevent.other?batch=1`, isRefused: true },
  { when: "a chat was asked for too", status: 403, url: `${events},chat.byId`, isRefused: false },
  { when: "the service failed", status: 500, url: events, isRefused: false },
  { when: "the caller knows better", status: 403, url: events, operation: "a.b", isRefused: false }
])("knows a refused upload of events: $when", ({ status, url, operation, isRefused }) => {
  // The check has no more than this to go by: the status and address that the link left in `meta`.
  const error = new TRPCClientError("refused", { meta: { response: { status, url } } })
  expect(isRefusedTelemetryUpload(error, operation)).toBe(isRefused)
})

it("gives each sink what was told before it came, until the last one is there", () => {
  const told: string[] = []
  const sink = (name: string) => ({
    report() {},
    track: (event: string) => {
      // Drops the chat event of the first test, which may still be held and would be told here as
      // well.
      if (event.startsWith("cmdk") || event.startsWith("command")) told.push(`${name}: ${event}`)
    }
  })
  const stop = installTelemetrySink(sink("log"))
  track(TrackingEventName.CMDK_OPEN)
  installTelemetrySink(sink("reporter"), { isLast: true })
  // The log has had the first event by now and must miss the second.
  stop()
  track(TrackingEventName.COMMAND_EXECUTED)
  installTelemetrySink(sink("late"))
  // The reporter gets the first event although the log had it already. The late sink gets nothing,
  // because holding ended with the last one.
  expect(told).toEqual(["log: cmdk.open", "reporter: cmdk.open", "reporter: command.executed"])
})
