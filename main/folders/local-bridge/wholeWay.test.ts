import { afterAll, beforeAll, expect, it } from "vitest"
import type { BridgeFault, FrameFate } from "../../../stand-ins/cloud/workspace/BridgeTrouble.ts"
import { createCountingFilesLayer } from "./fixtures/createCountingFilesLayer.ts"
import { QUICK_TIMING, startBridgeDoor } from "./fixtures/startBridgeDoor.ts"
import { openLocalBridgeDesktopSession } from "./session/openLocalBridgeDesktopSession.ts"

let cloud: Awaited<ReturnType<typeof startBridgeDoor>>
beforeAll(async () => {
  cloud = await startBridgeDoor()
})
afterAll(() => cloud.close())

const names = ["first", "second", "third"]
let requestCount = 0

/** Three calls at once over a line with a fault: what ran, which answers came, and how the session ended. */
async function makeCalls(fault: BridgeFault, meanwhile = () => {}) {
  const requestId = `request-${++requestCount}`
  const { filesLayer, ran } = createCountingFilesLayer()
  const ended = Promise.withResolvers<string>()
  cloud.door.disturb(fault)
  const opening = openLocalBridgeDesktopSession({
    baseUrl: cloud.baseUrl,
    requestId,
    chatId: null,
    filesLayer,
    timing: QUICK_TIMING,
    buildHandshake: () => Promise.resolve({ headers: {} }),
    onStateChange: () => {},
    onSessionEvent: (event) => {
      if (event.kind === "ended") ended.resolve(event.reason)
    }
  })
  const workspace = await cloud.openWorkspace(requestId, "chat")
  await opening

  const line = cloud.lineOf(requestId)
  const arrived: unknown[] = []
  const { onmessage } = line
  Object.assign(line, {
    onmessage(message: { readonly id?: unknown }) {
      arrived.push(message.id)
      onmessage?.(message as never)
    }
  })
  const calls = names.map((name) =>
    workspace.call({ toolCallId: name, tool: "count", arguments: { name } })
  )
  meanwhile()
  const answers = await Promise.all(calls)
  await workspace.close()
  return {
    ran,
    answers: answers.map((answer) => answer.type === "answered" && answer.result.content),
    arrivedTwice: arrived.filter((id, index) => arrived.indexOf(id) !== index),
    end: await ended.promise
  }
}

const fates: readonly FrameFate[] = ["cut", "last", "lost", "doubled", "late"]
const places = [1, 2, 3, 4, 5]

it.each(
  (["toComputer", "toWorkspace"] as const).flatMap((direction) =>
    fates.map((fate) => ({ direction, fate }))
  )
)("runs each call once and answers it once, whichever frame $direction is $fate", async (way) => {
  for (const place of places) {
    const outcome = await makeCalls({ [way.direction]: { [place]: way.fate } })
    expect(outcome, `frame ${place}`).toEqual({
      ran: names,
      answers: names.map((name) => [{ type: "text", text: `${name} ran` }]),
      arrivedTwice: [],
      end: "pod_ended"
    })
  }
})

it("gets in after the service was busy, and comes back after a restart of it", async () => {
  const outcome = await makeCalls({ refusals: [429, 503] }, () => cloud.door.restart())
  expect(outcome).toMatchObject({ ran: names, arrivedTwice: [], end: "pod_ended" })
})
