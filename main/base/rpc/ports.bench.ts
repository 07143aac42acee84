/*
 * Measures the ports in a running page app: a command's round trip and the longest task during a
 * flood of events. The page and the echo server start once, while the module loads, and share one
 * certificate. Each measure is a function of the page's script, called from here by its source
 * text.
 */
import { once } from "node:events"
import { createServer } from "node:https"
import type { AddressInfo } from "node:net"
import type { Bench } from "#scripts/measure.ts"
import { selfSignedCertificate } from "../../../desktop-shell/server/selfSignedCertificate.ts"
import { WebSocketConnection } from "../../../desktop-shell/server/WebSocketConnection.ts"
import { openPageApp } from "./fixtures/openPageApp.ts"

const certificate = selfSignedCertificate()
/**
 * The certificate is signed by nobody else, so the page has to be told its pin before it can open
 * the `wss:` socket.
 */
const page = await openPageApp({
  app: "main/base/rpc/fixtures/echoApp.ts",
  page: "main/base/rpc/fixtures/echoPage.ts",
  trusted: certificate.pin
})
const socketUrl = await serveEchoSocket()
const measure = (expression: string) =>
  page.evaluate(`script.${expression}`, { timeoutMs: 60_000 }) as Promise<number>

export default [
  {
    name: "a command's round trip, against a bare WebSocket's",
    // The limit is relative, taken from a socket measured in the same page, so it moves with the
    // speed of the machine.
    measure: () => measure("measureCommand()"),
    limit: { times: 2, of: () => measure(`measureSocket("${socketUrl}")`) }
  },
  {
    name: "longest task while 10,000 events arrive in order",
    measure: () => measure("measureEvents(10_000)"),
    limit: 50
  }
] satisfies Bench[]

/** Gives the address of a server that sends back what it gets, encrypted like the app's own. */
async function serveEchoSocket(): Promise<string> {
  const server = createServer(certificate).listen(0, "127.0.0.1")
  server.on("upgrade", (request, socket) => {
    const connection = new WebSocketConnection(request, socket, 1024, {
      message: (text) => connection.send(text),
      close: () => {}
    })
  })
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await once(server, "listening")
  return `wss://127.0.0.1:${(server.address() as AddressInfo).port}`
}
