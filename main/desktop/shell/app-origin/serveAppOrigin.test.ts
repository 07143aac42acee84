/*
 * Runs answerAppOrigin against a real local HTTP server in the role of the service and a temporary
 * folder in the role of the shipped pages. A test that forwards a call sets `answerCall` first,
 * and the server hands the request to the handler that stands there at that moment. Log lines
 * gather in `logged`, which is emptied before each test, so a count concerns one test alone.
 */
import { once } from "node:events"
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { createServer, type IncomingMessage, type ServerResponse } from "node:http"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { text } from "node:stream/consumers"
import { afterAll, beforeAll, beforeEach, expect, it, onTestFinished, vi } from "vitest"
import type { Session } from "#desktop-shell"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { addLogSink, type LogLine } from "../../../base/telemetry/index.ts"
import { runtimeConfig } from "../../../service/account/index.ts"
import { answerAppOrigin } from "./serveAppOrigin.ts"

const pagesFolder = mkdtempSync(join(tmpdir(), "pages-"))
const logged: LogLine[] = []
let answerCall: (request: IncomingMessage, response: ServerResponse) => void
/**
 * The arrow looks `answerCall` up at each request. Passing the variable itself would hand over
 * undefined, as no test has set it yet.
 */
const service = createServer((request, response) => answerCall(request, response))

beforeAll(async () => {
  writeFileSync(join(pagesFolder, "index.html"), "<p>Oska</p>")
  mkdirSync(join(pagesFolder, "assets"))
  writeFileSync(join(pagesFolder, "assets/start-1.js"), "start()")
  // Port 0 lets the system choose a free port, so the address can be read only after "listening".
  service.listen(0, "127.0.0.1")
  await once(service, "listening")
  // The "/base" part shows that a path in the service's address is kept: "/api/chats?new=1"
  // arrives as "/base/api/chats?new=1".
  const wendleURL = `http://127.0.0.1:${(service.address() as AddressInfo).port}/base`
  runtimeConfig.setResolvedDesktopConfig({ wendleURL, wendleWsURL: null }, null)
  addLogSink((line) => void logged.push(line))
})
beforeEach(() => void logged.splice(0))
afterAll(() => {
  // `close` takes no new connections but waits for those with a call under way, so these are cut
  // first.
  service.closeAllConnections()
  service.close()
  rmSync(pagesFolder, { recursive: true })
})

const session = { fetch: (url: string, init?: RequestInit) => fetch(url, init) } as Session
const ask = (path: string, init?: RequestInit & { duplex?: "half" }): Promise<Response> =>
  answerAppOrigin(new Request(`${DESKTOP_APP_ORIGIN}${path}`, init), session, {
    // No other row of the table below expects 202, so this status proves that the coding handler
    // gave the answer.
    answerCode: async () => new Response("Coded", { status: 202 }),
    pagesFolder,
    devServerURL: null,
    readRendererOrigin: () => "https://canvas.test"
  })

// "/chat/some-chat" names no file and gets the document, whereas a missing name under "/assets/"
// gets 404. The name of 400 characters and the path below a file can fail with other system codes
// than a plain missing file, and they have to end in 404 too.
it.each([
  { path: "/", status: 200, type: "text/html; charset=utf-8", cache: "no-cache" },
  { path: "/chat/some-chat", status: 200, type: "text/html; charset=utf-8", cache: "no-cache" },
  {
    path: "/assets/start-1.js",
    status: 200,
    type: "text/javascript; charset=utf-8",
    cache: "public, max-age=31536000, immutable"
  },
  { path: "/assets/missing.js", status: 404 },
  { path: "/assets/start-1.js/more", status: 404 },
  { path: `/assets/${"long".repeat(100)}`, status: 404 },
  { path: "/assets/..%2findex.html", status: 404 },
  { path: "/api/code-sessions", status: 202 }
])("answers $path with $status", async ({ path, status, type, cache }) => {
  const response = await ask(path)
  expect(response.status).toBe(status)
  if (type) expect(response.headers.get("content-type")).toBe(type)
  if (cache) expect(response.headers.get("cache-control")).toBe(cache)
})

it("gives its documents a policy that runs only the app's own scripts", async () => {
  const policy = (await ask("/")).headers.get("content-security-policy")
  expect(policy).toContain("script-src 'self' 'wasm-unsafe-eval';")
  expect(policy).toContain("frame-ancestors 'none'")
  // `[^;]*` cannot pass the end of a directive, so a source that stands in another directive does
  // not satisfy the pattern.
  expect(policy).toMatch(/frame-src [^;]* wendle: https:\/\/canvas\.test;/)
  const { host } = new URL(runtimeConfig.resolved.wendleURL)
  expect(policy).toMatch(new RegExp(`connect-src [^;]* http://${host} ws://${host}[ ;]`))
})

it("hands a call on with method, body and headers, and its answer back", async () => {
  answerCall = async (request, response) => {
    const { method, url, headers } = request
    response.writeHead(201, { "content-type": "application/json", "set-cookie": "a=1" })
    response.end(
      JSON.stringify({
        method,
        url,
        body: await text(request),
        token: headers["x-token"],
        cookie: headers.cookie
      })
    )
  }
  const response = await ask("/api/chats?new=1", {
    method: "POST",
    body: "hello",
    headers: { "x-token": "t", cookie: "own=1" }
  })
  expect(response.status).toBe(201)
  expect(response.headers.has("set-cookie")).toBe(false)
  // JSON.stringify leaves out a `cookie` that is undefined, so its absence here shows that the
  // page's own cookie did not reach the service.
  expect(await response.json()).toEqual({
    method: "POST",
    url: "/base/api/chats?new=1",
    body: "hello",
    token: "t"
  })
})

it("streams an answer as it comes, and ends the call when the page does", async () => {
  // The server never ends this answer, so `ended` resolves only when the connection closes, which
  // the abort below has to bring about.
  const ended = new Promise<void>((resolve) => {
    answerCall = (_request, response) => {
      response.write("first")
      response.on("close", resolve)
    }
  })
  const cancel = new AbortController()
  const response = await ask("/api/reply", { signal: cancel.signal })
  const { value } = await response.body!.getReader().read()
  expect(Buffer.from(value!).toString()).toBe("first")
  cancel.abort()
  await ended
  // A call that the page itself gave up is no failure and leaves no line in the log.
  expect(logged).toEqual([])
})

// Logging begins at status 500: a 404 is passed on in silence, a 503 is passed on and logged once.
it.each([
  { status: 404, logs: 0 },
  { status: 503, logs: 1 }
])("passes on a $status", async ({ status, logs }) => {
  answerCall = (_request, response) => void response.writeHead(status).end()
  expect((await ask("/api/x")).status).toBe(status)
  expect(logged.filter(({ message }) => message === "Proxied API call failed")).toHaveLength(logs)
})

it.each(["/api/trpc/chat.byId", "/api/oska-bot-trpc/inbox.all"])(
  "gives up %s when the service never takes it up",
  async (question) => {
    // Only timeouts are faked, so the sockets of the local server go on in real time.
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
    onTestFinished(() => void vi.useRealTimers())
    const asked = new Promise<void>((resolve) => {
      answerCall = () => resolve()
    })
    const answer = ask(question)
    // The expectation is attached before the clock moves, because a rejection that nobody handles
    // yet would be reported as unhandled.
    const failure = expect(answer).rejects.toThrow("No answer in time")
    // The clock moves only once the server has the call, so what runs out is the wait for an
    // answer and not the way there.
    await asked
    await vi.advanceTimersByTimeAsync(60_000)
    await failure
  }
)
