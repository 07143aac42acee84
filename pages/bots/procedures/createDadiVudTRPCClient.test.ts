import { once } from "node:events"
import { createServer, type RequestListener } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, onTestFinished, vi } from "vitest"
import { getRetryAfterMs } from "#shared/helpers/retry/index.ts"
import { startBots } from "../../../stand-ins/cloud/bots/fixtures/startBots.ts"
import { whileMoving } from "../../service/account-change/index.ts"
import { createDadiVudTRPCClient } from "./createDadiVudTRPCClient.ts"
import { errorCodeOf } from "./following/botErrors.ts"
import { BotFollower } from "./following/BotFollower.ts"

/**
 * BotFollower.join sets up a wake signal, so both tests that join a follower call this first.
 */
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
  // The state is null until the service has told a ready one, and the assertions with "!" below
  // rely on this wait.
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

async function serve(answer: RequestListener): Promise<string> {
  // Port 0 lets the system pick a free port, which address() can tell only after "listening".
  const server = createServer(answer).listen(0, "127.0.0.1")
  await once(server, "listening")
  onTestFinished(() => {
    // close() alone waits for connections that are still open, such as a stream.
    server.closeAllConnections()
    server.close()
  })
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`
}

it("hears from a gateway, which knows no procedures, why and for how long", async () => {
  const page = { "content-type": "text/html", "Retry-After": "7" }
  const url = await serve((_, response) => response.writeHead(503, page).end("<h1>Be patient"))
  const client = createDadiVudTRPCClient(url)
  // The list goes through the batching link and the archiving through the plain one, as it is in
  // UNBATCHED_PATHS. Both use fetchReadable, which swaps the HTML for "{}" and keeps status and
  // headers: 503 gives the code, and 7 seconds become 7000.
  const calls = [client.kivets.list.query(), client.kivets.archive.mutate({ botId: "pip" })]
  for (const call of await Promise.allSettled(calls)) {
    const error: unknown = call.status === "rejected" && call.reason
    expect([errorCodeOf(error), getRetryAfterMs(error)]).toEqual(["SERVICE_UNAVAILABLE", 7000])
  }
})

it("changes nothing for the account to which somebody is just going", async () => {
  const arrived: string[] = []
  const url = await serve(({ url: path = "" }, response) => {
    arrived.push(path)
    const data = { result: { data: { json: null } } }
    response.writeHead(200, { "content-type": "application/json" }).end(JSON.stringify(data))
  })
  const client = createDadiVudTRPCClient(url)
  const underWay = Promise.withResolvers<void>()
  const answer = Promise.withResolvers<void>()
  const moving = whileMoving(() => {
    underWay.resolve()
    return answer.promise
  })
  // The move is now open, and stays so until `answer` settles.
  await underWay.promise
  const archiving = client.kivets.archive.mutate({ botId: "pip" })
  await client.kivets.list.query()
  // The query went through during the move, while the change, though called earlier, is still held
  // back.
  expect(arrived).toEqual([expect.stringContaining("kivets.list")])
  // A move that fails leaves the account as it was, so the held change may go out.
  answer.reject(new Error("They have to stay"))
  await expect(moving).rejects.toThrow()
  await archiving
  expect(arrived[1]).toContain("kivets.archive")
})

it("hears from a refused stream when to come back", async () => {
  stubPage()
  // Taken in order, one for each request: the first has the follower wait 2 seconds, the second
  // ends its attempts.
  const refusals: readonly (readonly [number, Record<string, string>])[] = [
    [503, { "Retry-After": "2" }],
    [403, {}]
  ]
  let asked = 0
  const url = await serve((_, response) => {
    response.writeHead(...refusals[asked++]!).end()
  })
  const follower = new BotFollower("oska", createDadiVudTRPCClient(url))
  onTestFinished(follower.join("read"))
  await vi.waitFor(() => expect(follower.getSnapshot().errorCode).toBe("SERVICE_UNAVAILABLE"))
  const refusedAt = Date.now()
  // The wait of 2 seconds is longer than waitFor's usual limit of one.
  await vi.waitFor(() => expect(follower.getSnapshot().errorCode).toBe("FORBIDDEN"), 5000)
  // The clock starts when the test notices the refusal, a little after the follower did, so the
  // bound is below 2000.
  expect(Date.now() - refusedAt).toBeGreaterThan(1800)
  expect(asked).toBe(2)
})
