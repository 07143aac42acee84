/*
 * Tests the services' logic: names, file names, shared and held tool calls, error labels and
 * tracking. Fake timers surround each test, so ages, cooldowns and durations change only when a
 * test moves the clock. Small builders make the app parts, the refusals and the counted calls that
 * the cases vary.
 */
import { TRPCClientError } from "@trpc/client"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import type { McpAppPart } from "../../message-model/index.ts"
import { createToolCallSharing } from "./createToolCallSharing.ts"
import { isSafeFileName, readFileName } from "./fileNames.ts"
import { getMcpAppName } from "./getMcpAppName.ts"
import { classifyToolError, toMcpAppHostError } from "./McpAppHostError.ts"
import { McpAppTracking } from "./McpAppTracking.ts"
import { classifySettledCall, getCooldownMs } from "./settledCalls.ts"
import { ToolCallStore } from "./ToolCallStore.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Puts the code and any extra fields into the error's data, which is where toMcpAppHostError looks
 * for a reason and a connection.
 */
const refusal = (code: string, data: object = {}) =>
  new TRPCClientError("Refused", { result: { error: { data: { code, ...data } } as never } })

/**
 * Stays pending for good, like a request whose answer is still on its way.
 */
const never = new Promise<never>(() => {})

const partOf = (
  integration: McpAppPart["toolCall"]["integration"],
  provider?: McpAppPart["provider"]
): McpAppPart => ({
  type: "mcp_app_resource",
  uri: "ui://a",
  integrationId: "a",
  toolCall: { type: "tool_call", id: "1", name: "show", isDone: true, integration },
  provider
})

// The cases follow the order of the fallbacks. " Mail " is trimmed, a blank display name gives way
// to the raw name, and with neither the default "App" remains. A plugin goes before the
// integration, so "board" wins over "mail", and the plugin's display name wins over "board".
describe("a name", () => {
  const board = { type: "plugin", pluginName: "board" } as const
  it.each([
    { part: partOf({ displayName: " Mail ", name: "mail" }), name: "Mail" },
    { part: partOf({ displayName: " ", name: "mail" }), name: "mail" },
    { part: partOf({ displayName: "" }), name: "App" },
    { part: partOf(undefined), name: "App" },
    { part: partOf({ name: "mail" }), name: "mail" },
    { part: partOf({ name: "mail" }, board), name: "board" },
    { part: partOf({ name: "mail" }, board), pluginDisplayName: "Board", name: "Board" }
  ])("$name", ({ name, ...of }) => {
    expect(getMcpAppName({ defaultName: "App", locale: "en", ...of })).toBe(name)
  })
})

// The query is cut off before decoding, and the check comes after it: "%2e%2e%2fpasswd" turns into
// "../passwd" and fails on the slash. An address that ends in a slash leaves an empty name, and
// the malformed "%E0%A4%A" makes decodeURIComponent throw, which gives null as well.
it.each([
  { uri: "file:///tmp/my%20plan.pdf?x", name: "my plan.pdf" },
  { uri: "ui://a/..", name: null },
  { uri: "file:///a/%2e%2e%2fpasswd", name: null },
  { uri: "file:///a/", name: null },
  { uri: "file:///%E0%A4%A", name: null }
])("finds a safe name in $uri", ({ uri, name }) => {
  expect(readFileName(uri)).toBe(name)
})

it.each(["a/b", String.raw`a\b`, ".profile", "plan\u202Efdp.exe", "a\nb", "", " a", "a."])(
  "saves nothing as %j",
  (name) => {
    expect(isSafeFileName(name)).toBe(false)
  }
)

const callWith = (isReadOnly: boolean, results: readonly Promise<string>[]) => {
  const callTool = createToolCallSharing()
  let sent = 0
  return {
    call: () =>
      callTool({
        integrationId: "a",
        params: { name: "list" },
        // Each request takes the next result, so the answer a caller gets shows which request it
        // came from.
        send: () => results[sent++]!,
        isReadOnly: async () => isReadOnly
      }),
    count: () => sent
  }
}

describe("the same call of several views", () => {
  it("is sent once while it runs, and again after that", async () => {
    const first = Promise.withResolvers<string>()
    const { call, count } = callWith(true, [first.promise, Promise.resolve("second")])
    // Neither call is awaited yet, so the second finds the first one still running.
    const both = [call(), call()]
    // Gives the second call time to get its answer from isReadOnly while the first is still
    // pending.
    await vi.advanceTimersByTimeAsync(1)
    first.resolve("first")
    expect(await Promise.all(both)).toEqual(["first", "first"])
    // The first call was forgotten once it settled, so this one sends its own request.
    expect(await call()).toBe("second")
    expect(count()).toBe(2)
  })

  it("is sent each time when it may write, or when the other one is old", async () => {
    // The first request never settles. The second call finds it fresh, learns that the tool may
    // write, and sends its own.
    const writing = callWith(false, [never, Promise.resolve("own")])
    void writing.call()
    expect(await writing.call()).toBe("own")
    const reading = callWith(true, [never, Promise.resolve("new")])
    void reading.call()
    // Well past the 30 seconds for which a running call may be shared, so the pending one no
    // longer counts.
    vi.advanceTimersByTime(60_000)
    expect(await reading.call()).toBe("new")
  })
})

it("leaves an integration alone after a refusal, longer each time, and others go on", async () => {
  const store = new ToolCallStore()
  const error = refusal("TOO_MANY_REQUESTS", { appToolCallFailure: "rate_limited" })
  const sent: string[] = []
  const call = (integrationId: string, failure: Error | null) =>
    store
      .callTool({
        integrationId,
        params: { name: "list" },
        isReadOnly: async () => true,
        send: async () => {
          sent.push(integrationId)
          if (failure) throw failure
          return "done"
        }
      })
      .catch((refused: unknown) => refused)
  expect(await call("a", error)).toBe(error)
  // Within the hold the very same error object comes back, and send is not run, even though it
  // would succeed.
  expect(await call("a", null)).toBe(error)
  expect(await call("b", null)).toBe("done")
  // The first hold lasts 2000 ms and is over at exactly that moment, since a call is refused only
  // while the time is below its end.
  vi.advanceTimersByTime(2000)
  // This call is sent and refused again. The strikes were kept after the first hold ran out, so
  // this is the second one and the wait grows.
  expect(await call("a", error)).toBe(error)
  vi.advanceTimersByTime(2000)
  // After 2000 ms the second hold still stands; after 2000 more the call goes through.
  expect(await call("a", null)).toBe(error)
  vi.advanceTimersByTime(2000)
  expect(await call("a", null)).toBe("done")
  // Two of the six calls are missing here: the ones that met a hold.
  expect(sent).toEqual(["a", "b", "a", "a"])
})

// A bare TOO_MANY_REQUESTS counts as the service's own limit, which holds all integrations. The
// test above adds a failure field to the same code, and there only the one integration is held.
it.each([
  { error: undefined, settled: { kind: "success" } },
  { error: "?", settled: { kind: "other_error" } },
  { error: refusal("NOT_FOUND"), settled: { kind: "other_error" } },
  {
    error: refusal("PRECONDITION_FAILED"),
    settled: { kind: "connector_hold", reason: "needs_auth" }
  },
  { error: refusal("TOO_MANY_REQUESTS"), settled: { kind: "wendle_limit" } }
])("a settled call is $settled", ({ error, settled }) => {
  expect(classifySettledCall(error)).toMatchObject(settled)
})

// With 0 seconds named, the wait starts at 2000 ms and doubles with each strike: the third gives
// 2000 × 2 × 2 = 8000, and strike 40 stops at a minute. A named wait is used whatever the strike,
// so 7 seconds stay 7000 ms on the third, but a whole day is cut to ten minutes.
it.each([
  { retryAfterSeconds: 0, strikes: 1, ms: 2000 },
  { retryAfterSeconds: 0, strikes: 3, ms: 8000 },
  { retryAfterSeconds: 0, strikes: 40, ms: 60_000 },
  { retryAfterSeconds: 7, strikes: 3, ms: 7000 },
  { retryAfterSeconds: 86_400, strikes: 1, ms: 600_000 }
])("waits $ms ms after strike $strikes", ({ retryAfterSeconds, strikes, ms }) => {
  const error = refusal("TOO_MANY_REQUESTS", { rateLimit: { retryAfterSeconds } })
  expect(getCooldownMs(error, strikes)).toBe(ms)
})

it("tells an app why a request failed", () => {
  const error = toMcpAppHostError(
    refusal("FORBIDDEN", { pluginCallErrorCode: "needs_auth", pluginCallConnection: "mail" })
  )
  expect(error).toMatchObject({
    message: "Refused",
    data: { reason: "needs_auth", connection: "mail" }
  })
  expect(classifyToolError(error)).toBe("needs_auth")
  // With no reason in the data, the label comes from the code of the wrapped refusal, in lower
  // case.
  expect(classifyToolError(toMcpAppHostError(refusal("FORBIDDEN")))).toBe("forbidden")
  expect(classifyToolError(new DOMException("", "AbortError"))).toBe("timeout")
  // Null carries no message, so the fixed one takes its place.
  expect(toMcpAppHostError(null)).toMatchObject({ message: "The host request failed." })
})

it("tells one end for each beginning, and an error before the first", () => {
  const told: string[] = []
  // Shortens an event to one line, such as "ended closed 500". A missing reason or duration joins
  // as empty text, and trim removes what is left at the end.
  const track = (name: string, properties: object = {}) => {
    const { reason, session_duration_ms: duration } = properties as Record<string, unknown>
    told.push([name.replace("mcp_app.view.", ""), reason, duration].join(" ").trim())
  }
  const broken = new McpAppTracking({}, track)
  // Dropped, because nothing has begun. The error after it is told with a duration of 0, and the
  // second error is dropped as a repeat.
  broken.ended("closed")
  broken.ended("error")
  broken.ended("error")
  const view = new McpAppTracking({}, track)
  view.initialized("inline")
  // Dropped, because the view has already begun.
  view.initialized("inline")
  vi.advanceTimersByTime(500)
  view.ended("closed")
  // Dropped although it is an error, since this beginning already has its end.
  view.ended("error")
  // Begins anew after the end, and is told as a change because the earlier mode is remembered.
  view.initialized("fullscreen")
  expect(told).toEqual([
    "ended error 0",
    "initialized initial_load",
    "ended closed 500",
    "initialized display_mode_change"
  ])
})
