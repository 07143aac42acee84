import { createTRPCClient } from "@trpc/client"
import { mkdir, mkdtemp, readdir, rm } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { CODE_TRPC_PATH } from "#shared/service/code/codePaths.ts"
import type { CodeRouter } from "#shared/service/code/routes/CodeRouter.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { AppServerConnectionError, AppServerResponseError } from "../../agent-runtime/index.ts"
import { AttachmentStore } from "../attachments/AttachmentStore.ts"
import { aCodeEndpoint, aLocalCode, aSession } from "../fixtures/aCodeEndpoint.ts"
import { abortWhenBodyCancelled } from "./abortWhenBodyCancelled.ts"
import { createCodeEndpoint } from "./createCodeEndpoint.ts"
import { sweepAttachmentCache } from "./sweepAttachmentCache.ts"

/**
 * A client without links suffices for the cases below, which are all refused.
 */
const noCloud = createTRPCClient<CodeRouter>({ links: [] })

// Attachment paths take PUT alone, the rest GET and POST. So PUT on a procedure is 405, while PUT
// on an attachment path with an encoded ".." gets past the method check and fails on its path with
// 404.
it.each([
  { method: "PUT", path: `${CODE_TRPC_PATH}/sessions.byId`, status: 405 },
  { method: "DELETE", path: `${CODE_TRPC_PATH}/sessions.byId`, status: 405 },
  { method: "GET", path: "/api/code-attachments/a/b/c", status: 405 },
  { method: "PUT", path: "/api/code-attachments/..%2f/b/c", status: 404 },
  { method: "GET", path: `${CODE_TRPC_PATH}/sessions.nothing`, status: 404 },
  { method: "GET", path: "/api/code-other", status: 404 }
])("answers $method $path with $status", async ({ method, path, status }) => {
  const { answer } = aCodeEndpoint(noCloud, null)
  const response = await answer(new Request(`https://app.test${path}`, { method }))
  expect(response.status).toBe(status)
})

it("tells that the reader of a body has gone", async () => {
  const empty = new Response(null, { status: 204 })
  expect(abortWhenBodyCancelled(empty, new AbortController())).toBe(empty)
  const bodyCancelled = new AbortController()
  // Its pull never settles, so the stream stays open and only the cancel can end it.
  const source = { pull: () => new Promise<void>(() => {}), cancel: vi.fn() }
  const response = abortWhenBodyCancelled(new Response(new ReadableStream(source)), bodyCancelled)
  await response.body!.cancel("closed")
  expect(bodyCancelled.signal.reason).toBe("closed")
  expect(source.cancel).toHaveBeenCalledWith("closed")
})

it("gives nobody what the account before has asked for", async () => {
  const found = Promise.withResolvers<CodeSession>()
  const byId = vi.fn(() => found.promise)
  const local = aLocalCode({ operations: { byId } })
  const endpoint = createCodeEndpoint({
    localCodeProvider: { getOrStart: async () => local, getRunningBackend: () => local }
  } as unknown as Parameters<typeof createCodeEndpoint>[0])
  const url = `https://app.test${CODE_TRPC_PATH}/sessions.byId?input={"json":{"id":"here"}}`
  const ask = () => endpoint.answer(new Request(url))
  const answer = ask()
  // The question must have reached the runtime before the account is forgotten; otherwise the test
  // would not cover an answer that is already under way.
  await vi.waitFor(() => expect(byId).toHaveBeenCalled())
  endpoint.forgetAccount()
  found.resolve(aSession())
  // The session was found, but for an account that has been left, so the page gets a failure
  // instead of the data.
  expect((await answer).status).toBe(503)
  // The same question succeeds now, because forgetting the account set up a new router with a
  // signal that is not aborted.
  expect((await ask()).status).toBe(200)
  endpoint.close()
})

it("sends nothing to the cloud that was begun for the account before", async () => {
  const found = Promise.withResolvers<CodeSession>()
  const byId = vi.fn(() => found.promise)
  const local = aLocalCode({ operations: { byId } })
  const fetch = vi.fn(async () => new Response("{}"))
  const endpoint = createCodeEndpoint({
    fetch,
    localCodeProvider: { getOrStart: async () => local, getRunningBackend: () => local }
  } as unknown as Parameters<typeof createCodeEndpoint>[0])
  const url = `https://app.test${CODE_TRPC_PATH}/sessions.interrupt`
  const body = JSON.stringify({ json: { sessionId: "in the cloud" } })
  const headers = { "content-type": "application/json" }
  const answer = endpoint.answer(new Request(url, { method: "POST", headers, body }))
  await vi.waitFor(() => expect(byId).toHaveBeenCalled())
  endpoint.forgetAccount()
  // Only after the account is gone does the runtime say that it lacks the session, which is the
  // moment when the cloud could be asked instead.
  found.reject(new AppServerResponseError("not_found", "No session"))
  expect((await answer).status).toBe(503)
  // The cloud client of the old account checks its aborted signal before it calls `fetch`, so
  // nothing goes out under the next account.
  expect(fetch).not.toHaveBeenCalled()
  endpoint.close()
})

/**
 * A lost connection says nothing about whether a session exists, unlike a not_found, so the sweep
 * has to keep the folder.
 */
const fail = async () => Promise.reject(new AppServerConnectionError({ message: "Gone" }))
it.each([
  { runtime: "knows its sessions", kept: ["here"] },
  { runtime: "is not there", kept: ["gone", "here"] },
  { runtime: "fails", kept: ["gone", "here"] }
])("sweeps files of sessions that are surely gone: the runtime $runtime", async (given) => {
  const { runtime, kept } = given
  const folder = await mkdtemp(join(tmpdir(), "attachments-"))
  for (const name of ["gone", "here"]) await mkdir(join(folder, name))
  const store = new AttachmentStore(folder)
  const sweep = vi.spyOn(store, "sweep")
  const local = aLocalCode({
    sessions: [aSession()],
    ...(runtime === "fails" && { operations: { byId: fail } })
  })
  sweepAttachmentCache(store, {
    getOrStart: async () => (runtime === "is not there" ? null : local)
  })
  // The sweep is started without handing back a promise, so the spy's recorded result is the one
  // thing to wait for before reading the folder.
  await sweep.mock.results[0]!.value
  expect(await readdir(folder)).toEqual(kept)
  await rm(folder, { recursive: true })
})
