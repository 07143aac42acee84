/*
 * Checks the path that an app's request takes. botAppServer waits under a new id, sends the call
 * to a stubbed service, and ends when deliverResults finds that id in a thread, when the service
 * refuses or fails, or when the time is up. anApp builds this anew for each test, so its ids start
 * at "id 1" each time. The other tests cover which open apps are kept, how words reach the bot,
 * and how results are bridged.
 */
import { afterEach, describe, expect, it, vi } from "vitest"
import { aCall, aThread } from "../examples/aThread.ts"
import { createAppCallResults } from "./appCallResults.ts"
import { APP_CALL_RESULT_TIMEOUT_MS, botAppServer, sendAppMessage } from "./botAppServer.ts"
import { bridgedResult } from "./bridgedResult.ts"
import { createOpenApps, MAX_OPEN_APPS, type OpenApp } from "./openApps.ts"
import { deliverResults } from "./useAppThread.ts"

const plan: OpenApp = {
  threadId: "own",
  pluginId: "market",
  version: "1",
  server: "stalls",
  tool: "show-plan",
  title: "Plan",
  callId: "call 0",
  input: {},
  result: null,
  metadata: undefined
}

it("keeps the apps that were used last, each once", () => {
  const apps = createOpenApps()
  // Fills the store exactly to its limit, with call 0 as the oldest.
  for (let place = 0; place < MAX_OPEN_APPS; place++) apps.put({ ...plan, callId: `call ${place}` })
  // Putting a known id again moves it to the end without adding to the count. The next put makes
  // 21 apps, and the one now in front, call 1, is dropped instead of call 0.
  apps.put({ ...plan, title: "The same again" })
  apps.put({ ...plan, callId: "one more" })
  const isOpen = (callId: string) => apps.get(callId) !== null
  expect(["call 0", "call 1", "call 2", "one more"].map(isOpen)).toEqual([true, false, true, true])
  expect(apps.get("call 0")?.title).toBe("The same again")
})

type Answer = { decision: "allowed" } | { decision: "refused"; message: string }
const texts = { callFailed: "failed", callTimedOut: "late", callsNotYet: "not yet" }
const failed = (text: string) => ({ isError: true, content: [{ type: "text", text }] })

/** An app at work, with a service that answers its calls as the test says. */
function anApp(answer: (call: object) => Promise<Answer | void>) {
  const calls: object[] = []
  // One stub stands for both procedures, so calls and messages land in the same list.
  const ask = {
    mutate: (call: object) => {
      calls.push(call)
      return answer(call)
    }
  }
  // The server waits on this store and tell delivers into it. With two stores, no result would
  // reach its call.
  const results = createAppCallResults()
  let ids = 0
  const atWork = {
    client: { plugins: { callAppTool: ask, appMessage: ask } } as never,
    botId: "oska",
    app: plan,
    newId: () => `id ${++ids}`
  }
  const server = botAppServer({ ...atWork, results, texts })
  const tell = (result: unknown) => {
    // Must be the first id that newId gives. Under another id, deliverResults would find nobody
    // waiting and pass over the call.
    const call = { ...aCall("stalls.reserve", {}, result), id: "id 1" }
    const { messages } = aThread([{ at: "2026-05-04T08:00:00Z", bot: [call] }]).session!
    deliverResults(results, messages)
  }
  return {
    calls,
    tell,
    callTool: () => server.callTool({ name: "reserve", arguments: { stall: 3 } }),
    say: (...words: string[]) =>
      sendAppMessage(atWork, { content: words.map((text) => ({ type: "text", text })) })
  }
}

describe("what an app asks of its server", () => {
  afterEach(() => void vi.useRealTimers())

  it("comes back through the thread", async () => {
    const app = anApp(async () => ({ decision: "allowed" }))
    const answer = app.callTool()
    // Lets the "allowed" answer be handled first, so that the call is then waiting for the thread
    // alone.
    await Promise.resolve()
    app.tell("Yours.")
    expect(await answer).toEqual({ content: [{ type: "text", text: '"Yours."' }] })
    expect(app.calls).toEqual([
      {
        botId: "oska",
        threadId: "own",
        callId: "id 1",
        pluginId: "market",
        version: "1",
        server: "stalls",
        tool: "reserve",
        arguments: { stall: 3 }
      }
    ])
  })

  it("may come before the call has answered, and also when its answer is lost", async () => {
    // The service never answers here, so only the thread can end the race.
    const app = anApp(() => new Promise(() => {}))
    const answer = app.callTool()
    // This may follow at once, because callTool starts its wait before it first yields.
    app.tell("Yours.")
    expect(await answer).not.toHaveProperty("isError")
  })

  it.each([
    { when: "refused", answer: async () => ({ decision: "refused", message: "No." }) as const },
    { when: "failed", answer: () => Promise.reject(new Error("away")) }
  ])("is $when at once", async ({ when, answer }) => {
    // A refusal shows the service's own message. For a rejected call the app reads the general
    // text, and "away" stays hidden from it.
    expect(await anApp(answer).callTool()).toEqual(failed(when === "refused" ? "No." : "failed"))
  })

  it("ends when nothing comes", async () => {
    // Has to come before the call, or its time limit would run on the real clock.
    vi.useFakeTimers()
    const answer = anApp(async () => ({ decision: "allowed" })).callTool()
    await vi.advanceTimersByTimeAsync(APP_CALL_RESULT_TIMEOUT_MS)
    expect(await answer).toEqual(failed("late"))
  })
})

it("tells the bot what somebody says in an app, and nothing that is empty", async () => {
  const app = anApp(async () => {})
  // The blocks are joined to a space and a line break, which trim to nothing. It returns before
  // taking an id or calling the service, so the next message still gets "id 1".
  expect(await app.say(" ", "")).toEqual({ isError: true })
  expect(await app.say("Take stall 3,", "please. ")).toEqual({})
  expect(app.calls).toEqual([
    {
      botId: "oska",
      threadId: "own",
      pluginId: "market",
      version: "1",
      text: "Take stall 3,\nplease.",
      idempotencyKey: "id 1"
    }
  ])
})

// Only a plain object comes with structured content. [1, 2] turns into JSON text because its items
// have no type, while an array of content blocks passes as it is.
it.each([
  [null, {}],
  ["words", { publicResult: "words" }],
  [[1, 2], { publicResult: "[1,2]" }],
  [
    { a: 1 },
    { publicResult: '{"a":1}', publicMetadata: { mcp_meta: { structuredContent: { a: 1 } } } }
  ],
  [[{ type: "text", text: "a" }], { publicResult: [{ type: "text", text: "a" }] }]
])("hands %j to an app", (result, bridged) => {
  expect(bridgedResult(result)).toEqual(bridged)
})
