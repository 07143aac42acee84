/*
 * Reads pictures from a small server on this machine, and checks which addresses are refused
 * before anything is asked of them. Since the default rule refuses this machine, the tests that
 * need an answer pass isAllowed.
 */
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from "vitest"
import { isPublicAddress } from "./isPublicAddress.ts"
import { readPublicImage } from "./readPublicImage.ts"

const server = createServer(({ url }, response) => {
  if (url === "/away") response.writeHead(302, { location: "/picture" }).end()
  else if (url === "/inside") response.writeHead(302, { location: "http://127.0.0.2/x" }).end()
  else {
    response.setHeader("content-type", url === "/page" ? "text/html" : "image/png")
    response.end("picture")
  }
})
let origin = ""
beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve))
  // A name and not an address, so the check during the lookup is used as well.
  origin = `http://localhost:${(server.address() as AddressInfo).port}`
})
afterAll(() => server.close())

const picture = `data:image/png;base64,${btoa("picture")}`
const isAllowed = (address: string) => address === "127.0.0.1"

it.each([
  { path: "/picture", read: picture },
  { path: "/away", read: picture },
  { path: "/page", read: null },
  { path: "/inside", read: null }
])("reads $path", async ({ path, read }) => {
  expect(await readPublicImage(origin + path, { isAllowed })).toBe(read)
})

it("leaves a picture that is too large", async () => {
  // The body "picture" has 7 bytes, more than the 3 allowed.
  expect(await readPublicImage(`${origin}/picture`, { isAllowed, maxBytes: 3 })).toBeNull()
})

it("asks nothing of this machine, by name or by address", async () => {
  expect(await readPublicImage(`${origin}/picture`)).toBeNull()
  expect(await readPublicImage(origin.replace("localhost", "127.0.0.1"))).toBeNull()
  // An IPv4 address in IPv6 form, which the block list holds against its IPv4 networks.
  expect(await readPublicImage(origin.replace("localhost", "[::ffff:127.0.0.1]"))).toBeNull()
})

it("reaches the web through the proxy that leads there", async () => {
  const asked: unknown[] = []
  const proxy = createServer().on("connect", ({ url: target }, socket) => {
    asked.push(target)
    // Refusing the tunnel is enough here: the target has been noted, and the read ends in null.
    socket.end("HTTP/1.1 403 Forbidden\r\n\r\n")
  })
  await new Promise<void>((resolve) => proxy.listen(0, "127.0.0.1", resolve))
  onTestFinished(() => void proxy.close())
  vi.stubEnv("https_proxy", `http://127.0.0.1:${(proxy.address() as AddressInfo).port}`)
  onTestFinished(() => void vi.unstubAllEnvs())
  expect(await readPublicImage("https://pictures.invalid/cat.png")).toBeNull()
  expect(await readPublicImage("https://10.0.0.1/cat.png")).toBeNull()
  // The name does not resolve here, so it is left to the proxy. The private address is refused
  // before a proxy is looked for.
  expect(asked).toEqual(["pictures.invalid:443"])
})

it.each([
  ["93.184.215.14", true],
  ["2606:2800:21f:cb07::1", true],
  ["10.1.2.3", false],
  ["192.168.0.1", false],
  ["169.254.169.254", false],
  ["::1", false],
  ["fd00::1", false],
  ["::ffff:10.0.0.1", false]
])("%s is public: %s", (address, isPublic) => {
  expect(isPublicAddress(address)).toBe(isPublic)
})
