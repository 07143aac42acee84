/*
 * Checks, with canned answers in place of a network, that a closed source stays quiet and that a
 * refusal is still heard.
 */
import { EventSource } from "eventsource"
import { expect, it } from "vitest"
import { silenced } from "./silenced.ts"

const Silenced = silenced(EventSource)

it("tells nothing of what had arrived when it was closed", async () => {
  const headers = { "content-type": "text/event-stream" }
  const { body } = new Response("data: 1\n\ndata: 2\n\nevent: ping\ndata:\n\n")
  const read = Promise.withResolvers<void>()
  // flush runs once the body has been read to its end, which is what the test waits for.
  const lines = body!.pipeThrough(new TransformStream({ flush: () => read.resolve() }))
  const source = new Silenced("https://oska.example", {
    fetch: async () => new Response(lines, { headers })
  })
  const heard: unknown[] = []
  source.addEventListener("ping", () => heard.push("ping"))
  source.addEventListener("message", ({ data }) => {
    heard.push(data)
    source.close()
  })
  await read.promise
  // Gives what was read last the time to reach the listeners before the result is compared.
  await new Promise(setImmediate)
  expect(heard).toEqual(["1"])
})

it("tells of a refusal, which closes it", async () => {
  const source = new Silenced("https://oska.example", {
    fetch: async () => new Response(null, { status: 403 })
  })
  const { code } = await new Promise<{ code?: number | undefined }>((tell) => {
    source.addEventListener("error", tell)
  })
  expect(code).toBe(403)
})
