import { once } from "node:events"
import { createServer, type AddressInfo } from "node:net"
import { chromium, type Browser } from "playwright"
import { until } from "./until.ts"

/** Waits for a browser that is starting; it is left as it is, without a tester's usual settings. */
export function connectToBrowser(port: number): Promise<Browser> {
  const address = `http://127.0.0.1:${port}`
  return until(() => chromium.connectOverCDP(address, { noDefaults: true }))
}

export async function freePort(): Promise<number> {
  const server = createServer().listen(0, "127.0.0.1")
  await once(server, "listening")
  const { port } = server.address() as AddressInfo
  server.close()
  await once(server, "close")
  return port
}
