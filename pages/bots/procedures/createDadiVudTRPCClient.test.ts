import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, onTestFinished, vi } from "vitest"
import { startBots } from "../../../stand-ins/cloud/bots/fixtures/startBots.ts"
import { createDadiVudTRPCClient } from "./createDadiVudTRPCClient.ts"
import { BotFollower } from "./following/BotFollower.ts"

const stubPage = (): void => {
  vi.stubGlobal("addEventListener", () => {})
  vi.stubGlobal("removeEventListener", () => {})
  onTestFinished(() => void vi.unstubAllGlobals())
}

it("follows a bot of the service as it changes", async () => {
  stubPage()
  await using service = await startBots()
  const client = createDadiVudTRPCClient(service.url)
  const follower = new BotFollower("oska", client)
  onTestFinished(follower.join("start"))
  const readState = () => {
    const { standing } = follower.getSnapshot()
    return standing?.kind === "ready" ? standing.state : null
  }
  await vi.waitFor(() => expect(readState()).not.toBeNull())
  const { orchestrator, inbox } = readState()!
  await client.threads.send.mutate({
    botId: "oska",
    threadId: orchestrator.id,
    text: "Write to the farmers",
    idempotencyKey: "1"
  })
  await vi.waitFor(() => expect(readState()!.inbox.length).toBeGreaterThan(inbox.length))
})

it("hears from a refused stream when to come back", async () => {
  stubPage()
  const refusals: readonly (readonly [number, Record<string, string>])[] = [
    [503, { "Retry-After": "2" }],
    [403, {}]
  ]
  let asked = 0
  const server = createServer((_, response) => {
    response.writeHead(...refusals[asked++]!).end()
  }).listen(0, "127.0.0.1")
  await once(server, "listening")
  onTestFinished(() => {
    server.closeAllConnections()
    server.close()
  })
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const follower = new BotFollower("oska", createDadiVudTRPCClient(url))
  onTestFinished(follower.join("read"))
  await vi.waitFor(() => expect(follower.getSnapshot().errorCode).toBe("SERVICE_UNAVAILABLE"))
  const refusedAt = Date.now()
  await vi.waitFor(() => expect(follower.getSnapshot().errorCode).toBe("FORBIDDEN"), 5000)
  expect(Date.now() - refusedAt).toBeGreaterThan(1800)
  expect(asked).toBe(2)
})
