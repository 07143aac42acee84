import { once } from "node:events"
import { createServer, type Server } from "node:http"
import type { AddressInfo } from "node:net"
import { afterEach, beforeEach, expect, it } from "vitest"
import { chatRequestPaths, type SendRequest } from "#shared/records/chat/index.ts"
import { readStreamPart } from "#shared/records/chat/replyStream.ts"
import { CloudData } from "../base/CloudData.ts"
import { CloudService } from "../CloudService.ts"
import { aQuestion } from "./fixtures/startChats.ts"

let service: CloudService
let server: Server

beforeEach(async () => {
  service = new CloudService(CloudData.open(":memory:"))
  service.welcomesStrangers = true
  service.answersTimesLonger = 0
  server = createServer((request, response) => void service.answer(request, response))
  await once(server.listen(0, "127.0.0.1"), "listening")
})

afterEach(() => {
  server.closeAllConnections()
  server.close()
})

const send = async (body: SendRequest | object): Promise<Response> => {
  const { port } = server.address() as AddressInfo
  return fetch(`http://127.0.0.1:${port}${chatRequestPaths.send}`, {
    method: "POST",
    body: JSON.stringify(body)
  })
}

const typesOf = (lines: string): string[] =>
  lines
    .trimEnd()
    .split("\n")
    .map((line) => readStreamPart(line).type)

it("streams an answer line by line", async () => {
  const response = await send(aQuestion("Which storage plan?"))
  const types = typesOf(await response.text())
  expect(types[0]).toBe("bootstrap")
  expect(types.at(-1)).toBe("done")
  expect(new Set(types.slice(1, -1))).toEqual(new Set(["message"]))
})

it("breaks off in the middle of a line", async () => {
  service.fault = { isCut: true, wholeParts: 3 }
  const response = await send(aQuestion("Which storage plan?"))
  let read = ""
  const decoder = new TextDecoder()
  await expect(async () => {
    for await (const bytes of response.body!) read += decoder.decode(bytes, { stream: true })
  }).rejects.toThrow()
  const lines = read.split("\n")
  expect(typesOf(lines.slice(0, -1).join("\n"))).toEqual(["bootstrap", "message", "message"])
  expect(() => readStreamPart(lines.at(-1)!)).toThrow()
})

it("ends early as if all were said", async () => {
  service.fault = { isShort: true, wholeParts: 2 }
  const response = await send(aQuestion("Which storage plan?"))
  expect(typesOf(await response.text())).toEqual(["bootstrap", "message"])
})

it("keeps a message whose answer got lost", async () => {
  service.fault = { isLost: true }
  const question = aQuestion("Which storage plan?")
  await expect(send(question)).rejects.toThrow()
  service.fault = {}
  const [bootstrap] = (await (await send(question)).text()).split("\n")
  expect(readStreamPart(bootstrap!)).toMatchObject({
    messages: [{ role: "user" }, { role: "assistant", generationStatus: "success" }]
  })
})

it.each([
  { fault: { status: 409 }, status: 409, body: { code: 3101, type: "conflict" } },
  {
    fault: { status: 429, retryAfterSeconds: 12 },
    status: 429,
    body: { type: "too_many_requests" }
  },
  { fault: {}, status: 422, body: { type: "unreadable" } }
] as const)("refuses with $status", async ({ fault, status, body }) => {
  service.fault = fault
  const response = await send({})
  expect(response.status).toBe(status)
  expect(await response.json()).toMatchObject(body)
})
