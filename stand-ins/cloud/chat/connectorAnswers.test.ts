/*
 * Tests what an answer does with a connected tool: call it at once, or stop with a pending
 * callback until its user decides. connectTides sets up a server, an account and the chats; its
 * ask sends a question and gives back what was read, with goOn to answer the callback and read
 * further. The server's count of calls shows whether the tool really ran.
 */
import { expect, it } from "vitest"
import type { TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { getPendingTaskCallbackChunks } from "#shared/records/task-callbacks/index.ts"
import { connectorProcedures } from "#shared/service/connectors.ts"
import { router } from "#shared/service/procedures.ts"
import { connectors } from "../connectors/connectors.ts"
import { ConnectorTools } from "../connectors/ConnectorTools.ts"
import { startServer, type Door } from "../connectors/fixtures/startServer.ts"
import { SignInPage } from "../connectors/SignInPage.ts"
import { ConnectorAnswers } from "./ConnectorAnswers.ts"
import { aQuestion, Reader, startChats } from "./fixtures/startChats.ts"

const minute = 60_000

/** Somebody who has connected a server that knows the tides. Its tool only reads. */
async function connectTides(door?: Door) {
  const server = await startServer(door)
  const { account, chats, clock, replies } = startChats()
  // The tools and the procedures below share one account, so a preference changed through the area
  // counts for the next answer.
  const uses = new ConnectorAnswers(chats, replies, new ConnectorTools(account))
  const area = router(connectorProcedures(connectors(account, new SignInPage()))).createCaller({})
  const { id } = await area.createConnector({ server: server.url, title: "Tides" })
  // Kept as a function because one test connects a second time, after the server has refused.
  const connect = () => area.connectWithoutAuth({ integrationId: id })
  await connect()

  // Lets a minute of the clock pass first, since text and callback are taken from the reader only
  // once.
  const read = async (reader: Reader) => {
    await clock.pass(minute)
    const { chatId, answer, text } = reader
    // Only the first pending callback is looked at. An answer that needs nothing has none, and its
    // "asks" is undefined.
    const [pending] = getPendingTaskCallbackChunks(answer.contentChunks ?? [])
    // Needs a pending callback and throws without one. It sends the decision but lets no time
    // pass; goOn does that as well and reads the result.
    const resume = async (result: object, rememberScope?: string) => {
      const { callbackId, callbackName } = pending!
      const callbackResults: TaskCallbackAnswer[] = [
        { callbackId, callbackName, result, ...(rememberScope && { rememberScope }) }
      ]
      const { id: messageId, version: messageVersion } = answer
      const request = { chatId, messageId, messageVersion, callbackResults }
      const use = await uses.forResumption(request)
      return new Reader((signal) => replies.resume(request, signal, use))
    }
    return {
      text,
      asks: pending?.callbackName,
      resume,
      goOn: async (...given: Parameters<typeof resume>) => read(await resume(...given))
    }
  }
  const ask = async (text = "When is high tide?") => {
    const question = aQuestion(text)
    const use = await uses.forMessage(question)
    return read(new Reader((signal) => replies.send(question, signal, [], use)))
  }
  const prefer = (permission: "allow" | "ask") =>
    area.updateConnectorPreferences({
      connectorId: id,
      tools: [{ functionName: "tide", permission }]
    })
  return { server, area, id, connect, ask, prefer }
}

const allow = { confirmation: "allow" }

// The count traces the choices: 1 for the call at once, 3 after two permissions, still 3 after the
// refusal, then 4 for the lasting permission and 5 for the question after it, which no longer
// asks.
it("calls a tool at once, or asks each time, as its user has chosen", async () => {
  const { server, ask, prefer } = await connectTides()
  // Disposes of the server when the test ends, also when an expectation fails.
  await using _ = server
  expect(await ask()).toMatchObject({ text: expect.stringContaining("High at noon") })
  expect(server.calls()).toBe(1)

  await prefer("ask")
  // Checked while the question still waits, so that asking alone is shown to call nothing: 1
  // before the first permission, 2 before the second.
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
  // This question is already waiting when the connector is switched off, so the permission arrives
  // too late.
  const waiting = await ask()
  await area.updateConnectorPreferences({ connectorId: id, isEnabled: false })
  expect((await waiting.goOn(allow)).text).toContain("switched Tides off")
  expect((await ask("Ask Tides when the water is high")).text).toContain("switched Tides off")
  // The usual question doesn't name the connector; for it only the count matters.
  await ask()
  expect(server.calls()).toBe(0)
})

it("makes one call for an answer that arrives twice", async () => {
  const { server, ask, prefer } = await connectTides()
  await using _ = server
  await prefer("ask")
  const { resume } = await ask()
  // Two answers to the same callback overlap here, and a third follows when both are through, so a
  // race and a late repeat are both covered.
  await Promise.all([resume(allow), resume(allow)])
  await resume(allow)
  expect(server.calls()).toBe(1)
})

it("asks for another connection where the server refuses the old one, and goes on", async () => {
  let isOpen = true
  // The door reads isOpen anew each time it is called, so the test can shut and open it while the
  // server runs.
  const { server, connect, ask } = await connectTides(() =>
    isOpen ? undefined : new Response(null, { status: 401 })
  )
  await using _ = server
  // Shut only after connectTides has connected; the refusal meets a connection that already
  // exists.
  isOpen = false
  const waiting = await ask()
  expect(waiting.asks).toBe("ask_enable_connector")
  isOpen = true
  await connect()
  const { text } = await waiting.goOn({ connectedConnectorIds: ["tides"], deniedConnectorIds: [] })
  expect(text).toContain("High at noon")
})

// Sends without any connector use, as only what the chat record keeps is tested.
it("keeps with the chat what was chosen for its question, for another answer", async () => {
  const { chats, clock, replies } = startChats()
  const question = aQuestion("What is new?", { integrations: ["tides"] })
  const reader = new Reader((signal) => replies.send(question, signal))
  await clock.pass(minute)
  expect(chats.find(reader.chatId).integrations).toEqual(["tides"])
})
