/*
 * Drives the loopback server from both sides: handlers registered on a test shell's session answer
 * here, while scripts evaluated in its windows send the requests and report what the page saw. The
 * tests share one shell, one loaded page and the handler for `appOrigin`, whose paths each serve
 * one test or more. The last test starts a server of its own instead and talks to it without a
 * window.
 */
import { once } from "node:events"
import { createServer } from "node:http"
import { connect } from "node:http2"
import type { AddressInfo } from "node:net"
import { setTimeout as wait } from "node:timers/promises"
import { connect as connectTLS } from "node:tls"
import { afterAll, beforeAll, expect, it } from "vitest"
import { appOrigin, asPage, startTestShell } from "../fixtures/startTestShell.ts"
import { Addresses } from "./Addresses.ts"
import { LoopbackServer } from "./LoopbackServer.ts"

const shell = startTestShell()
const { page } = shell.openWindow()
/**
 * Settled by the `/ticks` handler once its request is aborted, so a test can wait here for a
 * cancellation that happens in the page.
 */
const cancelled = Promise.withResolvers<void>()

shell.addresses.addScheme("note", ["files"])
shell.session.serve(appOrigin, async (request, source) => {
  const { pathname } = new URL(request.url)
  if (pathname === "/about") {
    return Response.json({ source, cookie: request.headers.get("cookie") })
  }
  if (pathname === "/length") {
    let length = 0
    // A request without a body has null here and counts as 0.
    for await (const part of request.body ?? []) length += part.length
    return Response.json(length)
  }
  if (pathname === "/ticks") {
    request.signal.addEventListener("abort", () => cancelled.resolve())
    return new Response(
      new ReadableStream({
        // The stream never closes itself, so only the page's cancellation ends it.
        async pull(controller) {
          controller.enqueue(Buffer.from("tick"))
          await wait(10)
        }
      })
    )
  }
  if (pathname === "/broken") throw new Error("broken")
  return asPage("")
})

/**
 * Goes wherever a callback must not run: calling it throws.
 */
const fail = () => expect.unreachable()

// The query is there to show that handlers learn the full address of the asking document, not just
// its origin.
beforeAll(() => page.load(`${appOrigin}/start?x`))
afterAll(shell.close)

it("tells who asks and keeps its own cookie to itself", async () => {
  // The page sends this cookie together with the admission cookie, and the handler must see
  // `own=1` alone.
  await page.evaluate("void (document.cookie = 'own=1')")
  expect(await page.evaluate("fetch('/about').then((answer) => answer.json())")).toEqual({
    source: { origin: appOrigin, documentURL: `${appOrigin}/start?x` },
    cookie: "own=1"
  })
})

it("takes uploads and streams answers until the page has enough", async () => {
  // 20 MB arrive in many parts, which the handler adds up, so a lost or repeated part would change
  // the sum.
  const upload = "fetch('/length', { method: 'POST', body: new Uint8Array(20e6) })"
  expect(await page.evaluate(`${upload}.then((answer) => answer.json())`)).toBe(20e6)
  const firstTick = `(async () => {
    const reader = (await fetch("/ticks")).body.getReader()
    const { value } = await reader.read()
    await reader.cancel()
    return new TextDecoder().decode(value)
  })()`
  // One read may bring several ticks together, so only the start is certain.
  expect(await page.evaluate(firstTick)).toMatch(/^tick/)
  // Cancelling the reader closes the stream, which aborts the request's signal. If that did not
  // reach the handler, the test would time out here.
  await cancelled.promise
})

it("fails a request like a server out of reach when its handler throws", async () => {
  // Listens before the page asks, because the event can come before the page's result does.
  const failure = new Promise((resolve) => shell.session.once("answer-failed", resolve))
  expect(await page.evaluate("fetch('/broken').catch((error) => error.message)")).toBe(
    "Failed to fetch"
  )
  expect(await failure).toEqual({ url: `${appOrigin}/broken`, error: new Error("broken") })
})

it("asks the hooks first", async () => {
  // The `*` stands for `out` here, so the pattern covers `/about`. A cancelled request never
  // reaches the handler, and the page sees a network error.
  const remove = shell.session.beforeRequest(`${appOrigin}/ab*`, ({ source }) =>
    source?.origin === appOrigin ? "cancel" : "allow"
  )
  expect(await page.evaluate("fetch('/about').catch((error) => error.message)")).toBe(
    "Failed to fetch"
  )
  // Without its hook the same address is answered again, which also shows that the failure came
  // from the hook.
  remove()
  expect(await page.evaluate("fetch('/about').then((answer) => answer.status)")).toBe(200)
})

it("serves the pages of a scheme, whose policy names the scheme, and the files beside them", async () => {
  // Images may come from `note:` only, but the page loads them from a translated address. The
  // picture appears only if the policy is translated as well.
  const policy = "default-src 'none'; connect-src 'none'; img-src note:; script-src 'unsafe-inline'"
  // The title repeats the address that the handler got, which has to be the `note:` one.
  shell.session.serve("note://alert", (request) =>
    asPage(`<meta http-equiv="Content-Security-Policy" content="${policy}">
      <img src="${shell.addresses.toPage("note://files/a.svg")}"><title>${request.url}</title>`)
  )
  shell.session.serve("note://files", () => {
    // The width of 7 is read back as `naturalWidth` below; a picture that was blocked would give
    // 0.
    const picture = '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>'
    return new Response(picture, { headers: { "content-type": "image/svg+xml" } })
  })
  const { page: alert } = shell.openWindow({ bridgeScript: "window.ask = desktopShell.invoke" })
  await alert.load("note://alert/index.html")
  expect(alert.getURL()).toBe("note://alert/index.html")
  expect(alert.mainFrame?.origin).toBe("note://alert")
  shell.channels.handle("who", ({ senderFrame }) => senderFrame?.url)
  expect(
    await alert.evaluate(
      "ask('who').then((url) => [url, document.images[0].naturalWidth, document.title])"
    )
  ).toEqual(["note://alert/index.html", 7, "note://alert/index.html"])
})

it("answers no page of another site", async () => {
  const served: string[] = []
  shell.session.serve("https://secret.shell-test.localhost", (request) => {
    served.push(request.url)
    return new Response("secret")
  })
  // A plain server on a free port gives the window a page of a different site.
  const other = createServer((_, response) => {
    response.setHeader("content-type", "text/html")
    response.end("<!doctype html>")
  })
  await once(other.listen(0, "127.0.0.1"), "listening")
  const { page: otherPage } = shell.openWindow()
  await otherPage.load(`http://127.0.0.1:${(other.address() as AddressInfo).port}/`)
  const secret = "https://secret.shell-test.localhost/"
  // Four ways for a page to reach another host. Each promise settles on failure too, and the
  // frame's on any load, so all attempts are over before `served` is checked. The admission cookie
  // is `SameSite=Strict`, so it stays away even where `credentials` asks for cookies.
  const attempts = `Promise.all([
    fetch("${secret}", { mode: "no-cors", credentials: "include" }).catch(() => {}),
    new Promise((done) => Object.assign(new Image(), { src: "${secret}", onerror: done })),
    new Promise((done) => {
      const frame = document.createElement("iframe")
      frame.src = "${secret}"
      frame.onload = done
      document.body.append(frame)
    }),
    new Promise((done) => { new WebSocket("${secret}").onerror = done })
  ]).then(() => {})`
  await otherPage.evaluate(attempts)
  expect(served).toEqual([])
  other.close()
})

it("answers no other program", async () => {
  const addresses = new Addresses("shell-test.localhost")
  // Both callbacks and the handler below are `fail`, so a request that gets past the admission
  // check cannot go unnoticed.
  const server = new LoopbackServer(addresses, fail, fail)
  server.serve("app.shell-test.localhost", fail)
  const port = await server.listen()
  // No authority has signed the server's certificate, so the client must not insist on one.
  const client = connect(`https://127.0.0.1:${port}`, { rejectUnauthorized: false })
  // Once with no cookie and once with the right name but a wrong value. The host is a served one,
  // so 403 comes from the admission check; an admitted request for an unknown host would get 404.
  for (const headers of [{}, { cookie: "__Host-desktop-shell=guess" }]) {
    const authority = { ":authority": "app.shell-test.localhost" }
    const [answer] = await once(client.request({ ...authority, ...headers }), "response")
    expect(answer).toMatchObject({ ":status": 403 })
  }
  client.close()
  // Upgrades take another path through the server than requests, so they are tried over HTTP/1 by
  // hand. The matching `Origin` must not help, since a program can write any header.
  const socket = connectTLS({ port, host: "127.0.0.1", rejectUnauthorized: false })
  socket.write("GET /__desktop-shell?1 HTTP/1.1\r\nHost: app.shell-test.localhost\r\n")
  socket.write(
    "Connection: Upgrade\r\nUpgrade: websocket\r\nOrigin: https://app.shell-test.localhost\r\n\r\n"
  )
  // A refused upgrade gets no answer; the server just destroys the socket.
  await once(socket, "close")
  server.close()
})
