import { expect, it } from "vitest"
import type { JsonRpcMessage } from "../../files-layer/index.ts"
import { LOCAL_BRIDGE_APP_TOOL_MAX_RESULT_BYTES } from "../limits.ts"
import type { SessionFilesLayer } from "../session/LocalBridgeDesktopSession.ts"
import { readAppToolRequest, toAnswer } from "./appToolCalls.ts"
import { type CallAppTool, withAppTools } from "./withAppTools.ts"

/**
 * With false the spread adds nothing: the mark is absent, while the progress token stays.
 */
const callOf = (params: object, isAppTool = true) => ({
  jsonrpc: "2.0",
  id: 1,
  method: "tools/call",
  params: { ...params, _meta: { progressToken: "p", ...(isAppTool && { "oska/appTool": true }) } }
})

// Missing arguments become an empty record, but a list is refused. Even then the request is
// recognised and keeps its id, so that it can be answered.
it.each([
  { what: "a call", params: { name: "play" }, call: { name: "play", arguments: {} } },
  { what: "a call without a name", params: { arguments: {} }, call: null },
  { what: "a call with a list", params: { name: "play", arguments: [] }, call: null }
])("reads $what", ({ params, call }) => {
  expect(readAppToolRequest(callOf(params))).toEqual({ id: 1, progressToken: "p", call })
  expect(readAppToolRequest(callOf(params, false))).toBeNull()
})

// JSON.stringify throws on a bigint. In the second case the text alone fills the limit exactly,
// and the JSON around it goes over; the size is shown as 4.1 so that it doesn't read like the
// limit.
it.each([
  { what: "a result that no text can hold", text: 1n, says: "can't be sent back" },
  {
    what: "a result that is too large",
    text: "x".repeat(LOCAL_BRIDGE_APP_TOOL_MAX_RESULT_BYTES),
    says: "(4.1 MiB, at most 4 MiB)"
  }
])("answers in place of $what", ({ text, says }) => {
  expect(toAnswer(1, { content: [{ type: "text", text }] })).toMatchObject({
    id: 1,
    result: { isError: true, content: [{ text: expect.stringContaining(says) as string }] }
  })
})

/** A files layer that says what it gets, and a tool in the test's hands. */
function openTools(callAppTool: CallAppTool) {
  const said: JsonRpcMessage[] = []
  const filesLayer: SessionFilesLayer = {
    start: () => Promise.resolve(),
    // The echo has no "jsonrpc" key, which the filter below relies on.
    send: (message) => Promise.resolve(filesLayer.onmessage?.({ passed: message["id"] })),
    close: () => Promise.resolve()
  }
  const tools = withAppTools(filesLayer, callAppTool)
  Object.assign(tools, { onmessage: (message: JsonRpcMessage) => said.push(message) })
  return { tools, said }
}

it("answers calls of the user's programs, and leaves all others to the files layer", async () => {
  const { tools, said } = openTools(async ({ name }, { onProgress }) => {
    onProgress({ progress: 1, total: 2 })
    return { content: [{ type: "text", text: `${name} ran` }] }
  })
  await tools.start()
  await tools.send(callOf({ name: "play" }))
  await tools.send({ ...callOf({ name: "bash" }, false), id: 2 })
  // Progress, answer and echo make three. Where the echo lands among them is left open, but
  // progress must come before the answer.
  await expect.poll(() => said).toHaveLength(3)
  expect(said).toContainEqual({ passed: 2 })
  expect(said.filter((message) => "jsonrpc" in message)).toEqual([
    {
      jsonrpc: "2.0",
      method: "notifications/progress",
      params: { progressToken: "p", progress: 1, total: 2 }
    },
    { jsonrpc: "2.0", id: 1, result: { content: [{ type: "text", text: "play ran" }] } }
  ])
})

it("ends a call that is cancelled, and says no more of it", async () => {
  const ended = Promise.withResolvers<void>()
  const { tools, said } = openTools(
    (_call, { signal }) =>
      new Promise((resolve) => {
        signal.addEventListener("abort", () => {
          resolve({})
          ended.resolve()
        })
      })
  )
  await tools.start()
  await tools.send(callOf({ name: "play" }))
  await tools.send({
    jsonrpc: "2.0",
    method: "notifications/cancelled",
    params: { requestId: 1 }
  })
  await ended.promise
  // Gives an answer that was wrongly on its way a further turn to arrive. The empty list also
  // shows that the cancellation wasn't passed on, since the files layer would have echoed it.
  await Promise.resolve()
  expect(said).toEqual([])
})
