/*
 * Runs the cloud service on a real local port and checks uploads by signed addresses and as form
 * data. Storage addresses name another host, so they are moved to the test port before use. The
 * tests share one service, with its data in memory, and need the server to be listening first.
 */
import { createTRPCClient, httpLink } from "@trpc/client"
import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { afterAll, beforeAll, expect, it } from "vitest"
import { FILE_UPLOAD_REJECTED, PROXIED_FILE_UPLOAD_PATH } from "#shared/records/chat-files/index.ts"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { CloudData } from "../base/CloudData.ts"
import { CloudService } from "../CloudService.ts"

const cloud = new CloudService(CloudData.open(":memory:"))
cloud.welcomesStrangers = true
const server = createServer((request, response) => void cloud.answer(request, response))
let here: string
/** The same address at the port of this test. */
const atPort = (url: string): string => here + url.replace(/^https:\/\/[^/]+/, "")
const api = createTRPCClient<ServiceRouter>({
  links: [
    httpLink({
      url: "/api/trpc",
      transformer,
      // The port is unknown when the client is made, so the address is put together at each call.
      fetch: (url, init) => fetch(`${here}${url as string}`, init as RequestInit)
    })
  ]
})

beforeAll(async () => {
  // Port 0 lets the system choose a free one, which can be read once the server listens.
  await once(server.listen(0, "127.0.0.1"), "listening")
  here = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => void server.close())

const aFile = { name: "plan.txt", type: "text", mimeType: "text/plain", size: 5 }
const read = async (url: string): Promise<string | number> => {
  // The redirect is followed by hand, because its location names the storage host and must be
  // moved to the test port first. An answer that is no redirect comes back as its status.
  const { status, headers } = await fetch(atPort(url), { redirect: "manual" })
  if (status !== 302) return status
  return (await fetch(atPort(headers.get("location")!))).text()
}

it("stores what is put to a place, and gives it at an address that lasts", async () => {
  const [place] = await api.file.createUploads.mutate({ attachments: [aFile] })
  const { uploadUrl, storageUrl, previewUrl } = place!
  const put = (url: string, body: string) =>
    fetch(atPort(url), { method: "PUT", body }).then(({ status }) => status)
  // Four bytes against the announced five: the refusal writes nothing, and the same address still
  // takes the right file next.
  expect(await put(uploadUrl, "hell")).toBe(400)
  expect(await put(uploadUrl, "hello")).toBe(201)
  expect(await read(previewUrl)).toBe("hello")
  // Nothing gets in or out without a signature, or with that of another file.
  const [other] = await api.file.createUploads.mutate({ attachments: [aFile] })
  const { search } = new URL(other!.uploadUrl)
  // The query comes from the other upload, so its signature covers another place.
  expect(await put(storageUrl + search, "howdy")).toBe(403)
  expect((await fetch(atPort(storageUrl))).status).toBe(403)
  // This address was signed for PUT, and the method is part of what is signed.
  expect((await fetch(atPort(uploadUrl))).status).toBe(403)
})

it("takes a file as form data", async () => {
  const body = new FormData()
  body.set("file", new File(["hello"], "plan.txt"))
  body.set("type", "text")
  const response = await fetch(here + PROXIED_FILE_UPLOAD_PATH, { method: "POST", body })
  const { externalUrl } = (await response.json()) as { externalUrl: string }
  expect(await read(externalUrl)).toBe("hello")
})

it.each([
  {
    fields: { name: "refused.txt" },
    data: {
      reason: FILE_UPLOAD_REJECTED,
      rejection: "unsupported_type",
      fileName: "refused.txt"
    }
  },
  {
    fields: { size: 0 },
    data: { inputIssues: [{ code: "too_small", path: ["attachments", 0, "size"] }] }
  }
])("tells why it refuses $fields", async ({ fields, data }) => {
  const answer = api.file.createUploads.mutate({ attachments: [{ ...aFile, ...fields }] })
  await expect(answer).rejects.toMatchObject({ data })
})
