/*
 * Checks two helpers of the code client: the headers that go with a message, remembered by path
 * and idempotency key, and the key under which equal subscriptions meet. Each test hands in its
 * own memory, so no headers carry over between them.
 */
import { expect, it } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { getCodeSubscriptionKey } from "./getCodeSubscriptionKey.ts"
import {
  TURN_HEADERS_CACHE_CAPACITY,
  turnHeadersForOperation,
  type TurnHeaders
} from "./turnHeadersForOperation.ts"

const send = (idempotencyKey?: string, path = "sessions.sendMessage") => ({
  type: "mutation" as const,
  path,
  input: { sessionId: "one", idempotencyKey }
})
const isQuorvelTeam = () => true

it("gives a message that is sent again the same headers, and no other one", () => {
  const memory = new Map<string, TurnHeaders>()
  const ask = (call: Parameters<typeof turnHeadersForOperation>[0]) =>
    turnHeadersForOperation(call, memory, { isQuorvelTeam })
  const first = ask(send("a"))!
  // Copied before the change below, which shows that a caller who alters its headers does not
  // alter the remembered ones.
  const given = { ...first }
  first["traceparent"] = "changed"
  expect(ask(send("a"))).toEqual(given)
  expect(ask(send("a", "sessions.steerMessage"))).not.toEqual(given)
  // Without an idempotency key a message gets new headers each time and nothing is remembered, so
  // the memory holds just the two from above.
  expect(ask(send())).not.toEqual(ask(send()))
  expect(memory.size).toBe(2)

  // Fills the memory to its capacity. Asking for "a" again then makes the steered message the one
  // longest unused, so that one goes when one too many comes.
  for (let index = 2; index < TURN_HEADERS_CACHE_CAPACITY; index++) ask(send(`${index}`))
  ask(send("a"))
  ask(send("one too many"))
  expect(memory.size).toBe(TURN_HEADERS_CACHE_CAPACITY)
  expect(ask(send("a"))).toEqual(given)
  expect([...memory.keys()]).not.toContain("sessions.steerMessage:a")
})

it.each([
  { who: "somebody else", call: send("a"), isTeam: false },
  { who: "a list", call: { ...send("a"), type: "query" as const }, isTeam: true },
  { who: "another change", call: send("a", "sessions.setPinned"), isTeam: true }
])("gives no headers to $who", ({ call, isTeam }) => {
  const options = { isQuorvelTeam: () => isTeam }
  expect(turnHeadersForOperation(call, new Map(), options)).toBeUndefined()
})

const events = "https://app.test/api/code-trpc/sessions.events"
const withInput = (input: unknown): string =>
  `${events}?input=${encodeURIComponent(transformer.stringify(input))}`
// The last event id is dropped, so a reconnect keeps its key, and object keys are sorted at every
// depth. Input that cannot be parsed stays as raw text.
it.each([
  { url: withInput({ sessionId: "a" }), key: 'sessions.events:{"sessionId":"a"}' },
  {
    url: withInput({ sessionId: "a", lastEventId: "7" }),
    key: 'sessions.events:{"sessionId":"a"}'
  },
  {
    url: withInput({ b: [{ d: 1, c: 2 }], a: 1 }),
    key: 'sessions.events:{"a":1,"b":[{"c":2,"d":1}]}'
  },
  { url: withInput({ lastEventId: "7" }), key: "sessions.events" },
  { url: events, key: "sessions.events" },
  { url: `${events}?input={`, key: "sessions.events:{" },
  { url: "sessions", key: "sessions" }
])("listens to $key", ({ url, key }) => {
  expect(getCodeSubscriptionKey(url)).toBe(key)
})
