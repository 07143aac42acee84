import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, onTestFinished, vi } from "vitest"
import { readMacProxies } from "./askDesktopForProxies.ts"
import { fetchWithCookies } from "./fetchWithCookies.ts"
import { findProxy } from "./findProxyAgent.ts"
import { PrivateHosts } from "./PrivateHosts.ts"

const url = "https://api.example.com/chats"
const proxy = "http://proxy.corp:3128/"

it.each([
  { when: "nobody names one", env: {}, found: null },
  { when: "the environment does", env: { HTTPS_PROXY: proxy }, found: proxy },
  { when: "it has no scheme", env: { https_proxy: "proxy.corp:3128" }, found: proxy },
  { when: "it serves everything", env: { all_proxy: proxy }, found: proxy },
  { when: "it has no tunnels", env: { all_proxy: "socks5://proxy.corp:1080" }, found: null },
  { when: "the host is excepted", env: { https_proxy: proxy, no_proxy: "a.test, .example.com" } },
  { when: "the port is excepted", env: { https_proxy: proxy, NO_PROXY: "example.com:443" } },
  {
    when: "another port is",
    env: { https_proxy: proxy, NO_PROXY: "example.com:80" },
    found: proxy
  },
  { when: "a similar name is", env: { https_proxy: proxy, NO_PROXY: "ample.com" }, found: proxy },
  { when: "everything is excepted", env: { https_proxy: proxy, no_proxy: "*" } },
  { when: "the desktop has one", env: {}, desktop: [proxy, "direct://"], found: proxy },
  { when: "the desktop goes directly first", env: {}, desktop: ["direct://", proxy] },
  { when: "the host is this machine", url: "https://a.localhost/", env: { https_proxy: proxy } }
])("finds the proxy when $when", async ({ env, desktop = [], found = null, ...asked }) => {
  expect(await findProxy(asked.url ?? url, env, async () => desktop)).toBe(found)
})

it.each([
  { url, found: ["http://proxy.corp:8080"] },
  { url: "https://git.corp/", found: [] }
])("reads the settings of a Mac for $url", (row) => {
  const settings = `<dictionary> {
  ExceptionsList : <array> {
    0 : *.local
    1 : git.corp
  }
  HTTPSEnable : 1
  HTTPSPort : 8080
  HTTPSProxy : proxy.corp
}`
  expect(readMacProxies(settings, row.url)).toEqual(row.found)
})

it("asks the proxy for a way to the host, with the password that it wants", async () => {
  const asked = Promise.withResolvers<unknown>()
  const server = createServer().listen(0, "127.0.0.1")
  onTestFinished(() => void server.close())
  server.on("connect", ({ url: target, headers }, socket) => {
    asked.resolve([target, headers["proxy-authorization"]])
    socket.end("HTTP/1.1 403 Forbidden\r\n\r\n")
  })
  await once(server, "listening")
  vi.stubEnv("https_proxy", `http://ada:secret@127.0.0.1:${(server.address() as AddressInfo).port}`)
  onTestFinished(() => void vi.unstubAllEnvs())
  const answer = fetchWithCookies(noCookies, new PrivateHosts(), url, {})
  await expect(answer).rejects.toThrow("net::ERR_TUNNEL_CONNECTION_FAILED")
  expect(await asked.promise).toEqual([
    "api.example.com:443",
    `Basic ${Buffer.from("ada:secret").toString("base64")}`
  ])
})

const noCookies = { get: async () => [], set: async () => {}, remove: async () => {} }
