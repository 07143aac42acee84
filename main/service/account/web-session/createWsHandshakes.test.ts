/*
 * Opens an upgrade request with the options built for a private host and checks what reaches a
 * local TLS server: the bearer, the cookie and a client certificate that the server accepts. The
 * certificates are made afresh in a temporary folder, which both ends read. No WebSocket is ever
 * established, because the server drops the connection once it has noted the request.
 */
import { spawnSync } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, readFileSync, rmSync } from "node:fs"
import { createServer, request } from "node:https"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it } from "vitest"
import { connectToPrivateHost } from "../../../../desktop-shell/session/connectToPrivateHost.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { createWsHandshakes } from "./createWsHandshakes.ts"

it("brings a socket to a service that only the app knows, as whoever is signed in", async () => {
  const folder = mkdtempSync(join(tmpdir(), "oska-ws-"))
  const name = "oska-cloud.localhost"
  // Runs synchronously, because the PEM files are read right after it.
  spawnSync(process.execPath, ["stand-ins/cloud/certificate/make.ts", folder, name])
  const readPem = (file: string) => readFileSync(join(folder, `${file}.pem`), "utf8")
  // The server asks for a client certificate but lets the handshake finish without a valid one, so
  // a missing identity shows as `isKnown: false` rather than as a failed connection.
  const server = createServer({
    key: readPem("key"),
    cert: readPem("cert"),
    ca: readPem("guest"),
    requestCert: true,
    rejectUnauthorized: false
  }).listen(0, "127.0.0.1")
  // The system picks the port, which is known only once the server listens.
  await once(server, "listening")
  const arrived = Promise.withResolvers<unknown>()
  server.on("upgrade", ({ headers, socket }, connection) => {
    const { authorization, cookie } = headers
    arrived.resolve({ authorization, cookie, isKnown: "authorized" in socket && socket.authorized })
    connection.destroy()
  })

  const { port } = server.address() as AddressInfo
  const buildWendleWsHandshakeOptions = createWsHandshakes({
    cookies: { get: async (url) => [{ name: "seen", value: "1", url }] },
    connectToPrivateHost,
    resolveBearer: async () => ({ token: "token" }),
    privateHosts: [
      {
        name,
        address: `127.0.0.1:${port}`,
        authority: readPem("cert"),
        identity: readPem("guest-key")
      }
    ]
  })
  // The URL names no port, so only `createConnection` can lead to the server's random one.
  const wsUrl = `wss://${name}/api/anything`
  const logLabel = { logger: getLogger("test"), socketName: "Test" }
  const { headers, createConnection } = await buildWendleWsHandshakeOptions({ wsUrl, logLabel })
  // The server destroys the socket without a response, which makes the request emit an error.
  // Without a listener that error would be thrown.
  request(`https://${name}/api/anything`, {
    headers: { ...headers, connection: "upgrade", upgrade: "websocket" },
    ...(createConnection && { createConnection })
  })
    .on("error", () => {})
    .end()
  expect(await arrived.promise).toEqual({
    authorization: "Bearer token",
    cookie: "seen=1",
    isKnown: true
  })
  server.close()
  rmSync(folder, { recursive: true })
})
