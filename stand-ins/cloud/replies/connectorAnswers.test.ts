import { expect, it } from "vitest"
import type { TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { connectorProcedures } from "#shared/service/connectors.ts"
import { router } from "#shared/service/procedures.ts"
import { connectors } from "../connectors/connectors.ts"
import { ConnectorTools, type ConnectorUse } from "../connectors/ConnectorTools.ts"
import { startServer, type Door } from "../connectors/fixtures/startServer.ts"
import { SignInPage } from "../connectors/SignInPage.ts"
import { ConnectorAnswers } from "./ConnectorAnswers.ts"
import { aQuestion, Reader, startChats } from "./fixtures/startChats.ts"

const minute = 60_000

/** Leaves the server the time that it takes, which no clock of ours has. */
const settle = async (use: ConnectorUse | undefined) => {
  if (use?.state === "calling") await use.outcome
}

/** Somebody who has connected a server that knows the tides. Its tool only reads. */
async function connectTides(door?: Door) {
  const server = await startServer(door)
  const { account, chats, clock, replies } = startChats()
  const uses = new ConnectorAnswers(chats, replies, new ConnectorTools(account))
  const area = router(connectorProcedures(connectors(account, new SignInPage()))).createCaller({})
  const { id } = await area.createConnector({ server: server.url, title: "Tides" })
  const connect = () => area.connectWithoutAuth({ integrationId: id })
  await connect()

  const read = async (reader: Reader) => {
    await clock.pass(minute)
    const { chatId, answer, text } = reader
    const [pending] = getPendingTaskCallbackChunks(answer.contentChunks ?? [])
    const resume = async (result: object, rememberScope?: string) => {
      const { callbackId, callbackName } = pending!
      const callbackResults: TaskCallbackAnswer[] = [
        { callbackId, callbackName, result, ...(rememberScope && { rememberScope }) }
      ]
      const { id: messageId, version: messageVersion } = answer
      const request = { chatId, messageId, messageVersion, callbackResults }
      const use = await uses.forResumption(request)
      const reader = new Reader((signal) => replies.resume(request, signal, use))
      await settle(use)
      return reader
    }
    return {
      text,
      calls: callsOf(reader),
      asks: pending?.callbackName,
      resume,
      goOn: async (...given: Parameters<typeof resume>) => read(await resume(...given))
    }
  }
  const ask = async (text = "When is high tide?") => {
    const question = aQuestion(text)
    const use = await uses.forMessage(question)
    const reader = new Reader((signal) => replies.send(question, signal, [], use))
    await settle(use)
    return read(reader)
  }
  const prefer = (permission: "allow" | "ask") =>
    area.updateConnectorPreferences({
      connectorId: id,
      tools: [{ functionName: "tide", permission }]
    })
  /** Asks, and leaves before the server has answered. */
  const begin = async () => {
    const question = aQuestion("When is high tide?")
    const use = await uses.forMessage(question)
    const reader = new Reader((signal) => replies.send(question, signal, [], use))
    await clock.pass(1000)
    return { reader, settle: () => settle(use) }
  }
  return { server, area, id, connect, ask, begin, prefer, chats, clock }
}

const callsOf = ({ answer }: Reader) =>
  (answer.contentChunks ?? []).filter((chunk) => chunk.type === "tool_call")

const allow = { confirmation: "allow" }

it("calls a tool at once, or asks each time, as its user has chosen", async () => {
  const { server, ask, prefer } = await connectTides()
  await using _ = server
  expect(await ask()).toMatchObject({
    text: expect.stringContaining("High at noon"),
    calls: [{ name: "tide", isDone: true, success: true }]
  })
  expect(server.calls()).toBe(1)

  await prefer("ask")
  for (const calls of [1, 2]) {
    const waiting = await ask()
    expect(waiting.asks).toBe("ask_user_confirmation")
    expect(server.calls()).toBe(calls)
    expect((await waiting.goOn(allow)).text).toContain("High at noon")
  }
  await (await ask()).goOn({ confirmation: "deny" })
  expect(server.calls()).toBe(3)

  // "Always allow" on the card is the same choice.
  await (await ask()).goOn(allow, "user")
  expect((await ask()).asks).toBeUndefined()
  expect(server.calls()).toBe(5)
})

it("never calls what is switched off, not even when it was allowed before", async () => {
  const { server, area, id, ask, prefer } = await connectTides()
  await using _ = server
  await prefer("ask")
  const waiting = await ask()
  await area.updateConnectorPreferences({ connectorId: id, isEnabled: false })
  expect((await waiting.goOn(allow)).text).toContain("switched Tides off")
  expect((await ask("Ask Tides when the water is high")).text).toContain("switched Tides off")
  await ask()
  expect(server.calls()).toBe(0)
})

it("makes one call for an answer that arrives twice", async () => {
  const { server, ask, prefer } = await connectTides()
  await using _ = server
  await prefer("ask")
  const { resume } = await ask()
  await Promise.all([resume(allow), resume(allow)])
  await resume(allow)
  expect(server.calls()).toBe(1)
})

it("asks for another connection where the server refuses the old one, and goes on", async () => {
  let isOpen = true
  const { server, connect, ask } = await connectTides(() =>
    isOpen ? undefined : new Response(null, { status: 401 })
  )
  await using _ = server
  isOpen = false
  const waiting = await ask()
  expect(waiting.asks).toBe("ask_enable_connector")
  isOpen = true
  await connect()
  const { text } = await waiting.goOn({ connectedConnectorIds: ["tides"], deniedConnectorIds: [] })
  expect(text).toContain("High at noon")
})

/** Holds back the answers to calls. */
function holdCalls() {
  const { promise, resolve } = Promise.withResolvers<Response | undefined>()
  const door: Door = async (request) =>
    request.method === "POST" && (await request.clone().text()).includes("tools/call")
      ? promise
      : undefined
  return { door, letGo: resolve }
}

it("shows a call while the server works, and goes on with what it answers", async () => {
  const { door, letGo } = holdCalls()
  const { server, begin, clock } = await connectTides(door)
  await using _ = server
  const { reader, settle } = await begin()
  expect(callsOf(reader)).toMatchObject([{ name: "tide", isDone: false }])
  letGo(undefined)
  await settle()
  await clock.pass(minute)
  expect(callsOf(reader)).toMatchObject([{ name: "tide", isDone: true, success: true }])
  expect(reader.text).toContain("High at noon")
  expect(reader.isDone).toBe(true)
})

it("says nothing more once it was stopped during a call", async () => {
  const { door, letGo } = holdCalls()
  const { server, begin, chats, clock } = await connectTides(door)
  await using _ = server
  const { reader, settle } = await begin()
  chats.stop(reader.chatId)
  letGo(undefined)
  await settle()
  await clock.pass(2 * minute)
  expect([reader.text, reader.answer.generationStatus]).toEqual(["", "canceled"])
})

it("says at once that a server has gone during a call", async () => {
  const { door, letGo } = holdCalls()
  const { server, begin, clock } = await connectTides(door)
  await using _ = server
  const { reader, settle } = await begin()
  letGo(new Response("", { headers: { "content-type": "text/event-stream" } }))
  await settle()
  await clock.pass(10_000)
  expect(reader.text).toContain("doesn't answer")
  expect(callsOf(reader)).toMatchObject([{ isDone: true, success: false }])
})

it("tells why a server refuses a call", async () => {
  const { server, ask } = await connectTides(async (request) => {
    const { id, method } =
      request.method === "POST"
        ? ((await request.clone().json()) as { id: number; method: string })
        : {}
    if (method !== "tools/call") return undefined
    const error = { code: -32_000, message: "Closed for the night" }
    return Response.json({ jsonrpc: "2.0", id, error })
  })
  await using _ = server
  expect((await ask()).text).toContain("Closed for the night")
})

it("keeps with the chat what was chosen for its question, for another answer", async () => {
  const { chats, clock, replies } = startChats()
  const question = aQuestion("What is new?", { integrations: ["tides"] })
  const reader = new Reader((signal) => replies.send(question, signal))
  await clock.pass(minute)
  expect(chats.find(reader.chatId).integrations).toEqual(["tides"])
})
