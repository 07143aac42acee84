import { once } from "node:events"
import { mkdtempSync, rmSync } from "node:fs"
import { createServer } from "node:https"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { build } from "vite"
import type { Bench } from "#scripts/measure.ts"
import { bundleScript, scriptText } from "#scripts/scriptText.ts"
import { selfSignedCertificate } from "../../../desktop-shell/server/selfSignedCertificate.ts"
import { WebSocketConnection } from "../../../desktop-shell/server/WebSocketConnection.ts"
import type { startEchoApp } from "./fixtures/echoApp.ts"

const certificate = selfSignedCertificate()
const page = await openEchoPage()
const socketUrl = await serveEchoSocket()
const measure = (expression: string) =>
  page.evaluate(`script.${expression}`, { timeoutMs: 60_000 }) as Promise<number>

export default [
  {
    name: "a command's round trip, against a bare WebSocket's",
    measure: () => measure("measureCommand()"),
    limit: { times: 2, of: () => measure(`measureSocket("${socketUrl}")`) }
  },
  {
    name: "longest task while 10,000 events arrive in order",
    measure: () => measure("measureEvents(10_000)"),
    limit: 50
  }
] satisfies Bench[]

async function openEchoPage() {
  const folder = mkdtempSync(join(tmpdir(), "echo-"))
  process.once("exit", () => rmSync(folder, { recursive: true, force: true }))
  process.env["XDG_CONFIG_HOME"] = folder
  const entry = "main/base/rpc/fixtures/echoApp.ts"
  const [bridge, page] = await Promise.all([
    bundleScript("bridge/findBar.ts"),
    bundleScript("main/base/rpc/fixtures/echoPage.ts"),
    build({
      configFile: false,
      logLevel: "warn",
      plugins: [scriptText()],
      ssr: { noExternal: true },
      build: { ssr: entry, outDir: folder, target: "node24", emptyOutDir: false }
    })
  ])
  const app = (await import(join(folder, "echoApp.js"))) as { startEchoApp: typeof startEchoApp }
  return app.startEchoApp({
    bridge: bridge.code,
    // React asks for it; lone scripts are bundled without an answer.
    page: `var process = { env: {} }; ${page.code}`,
    trusted: certificate.pin
  })
}

/** Gives the address of a server that sends back what it gets, encrypted like the app's own. */
async function serveEchoSocket(): Promise<string> {
  const server = createServer(certificate).listen(0, "127.0.0.1")
  server.on("upgrade", (request, socket) => {
    const connection = new WebSocketConnection(request, socket, 1024, {
      message: (text) => connection.send(text),
      close: () => {}
    })
  })
  await once(server, "listening")
  return `wss://127.0.0.1:${(server.address() as AddressInfo).port}`
}
