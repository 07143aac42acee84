import { Agent } from "node:https"
import { askDesktopForProxies } from "./askDesktopForProxies.ts"
import { isProxyException } from "./isProxyException.ts"

/** Tunnels to an address through the proxy that serves it. Null where it is reached directly. */
export async function findProxyAgent(url: string): Promise<Agent | null> {
  const proxy = await findProxy(url)
  return proxy === null ? null : new Agent({ proxyEnv: { https_proxy: proxy } })
}

/** What the environment says counts before the desktop's settings, as for other programs. */
export async function findProxy(
  url: string,
  env: NodeJS.ProcessEnv = process.env,
  askDesktop = askDesktopForProxies
): Promise<string | null> {
  const { hostname, protocol } = new URL(url)
  // Without encryption come only the icons of a few web pages.
  if (protocol !== "https:" || isThisMachine(hostname)) return null
  const read = (name: string) => env[name] || env[name.toUpperCase()]
  const named = read("https_proxy") || read("all_proxy")
  if (!named) return toTunnel((await askDesktop(url).catch(() => []))[0])
  const exceptions = (read("no_proxy") ?? "").split(/[\s,]+/)
  return isProxyException(url, exceptions) ? null : toTunnel(named)
}

const isThisMachine = (hostname: string): boolean =>
  /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/.test(hostname)

/** Null for "direct://", and for kinds of proxies that have no tunnels of HTTP. */
function toTunnel(proxy = ""): string | null {
  const address = URL.parse(proxy.includes("://") ? proxy : `http://${proxy}`)
  return address && /^https?:$/.test(address.protocol) ? address.href : null
}
