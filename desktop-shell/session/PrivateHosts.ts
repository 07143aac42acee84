import { createHash, X509Certificate } from "node:crypto"
import { lookup } from "node:dns"
import type { Agent } from "node:https"
import { isIP } from "node:net"
import type { Duplex } from "node:stream"
import { getCACertificates, setDefaultCACertificates, type ConnectionOptions } from "node:tls"
import type { PrivateHost } from "../interface/App.ts"
import { connectToPrivateHost } from "./connectToPrivateHost.ts"
import { findProxyAgent } from "./findProxyAgent.ts"

type Dispatcher = NonNullable<RequestInit["dispatcher"]>
type Connected = (error: Error | null, socket: Duplex | null) => void

/** Leads the browser, and the requests of the main process, to hosts that only the app knows. */
export class PrivateHosts {
  readonly #hosts: readonly PrivateHost[]
  /** By host, by origin where a proxy leads there, and "" for all others. */
  readonly #dispatchers = new Map<string, Dispatcher>()
  /** By origin. */
  readonly #proxies = new Map<string, Promise<Agent | null>>()

  constructor(hosts: readonly PrivateHost[] = []) {
    this.#hosts = hosts
  }

  get browserSwitches(): readonly (readonly [name: string, value: string])[] {
    if (this.#hosts.length === 0) return []
    return [
      ["host-resolver-rules", this.#hosts.map(toResolverRule).join(",")],
      ["ignore-certificate-errors-spki-list", this.#hosts.map(toPin).join(",")]
    ]
  }

  /** What connects `fetch` to the host of an address. */
  async dispatcherTo(url: string): Promise<Dispatcher> {
    const { hostname, origin } = new URL(url)
    const host = this.#hosts.find(({ name }) => name === hostname)
    if (host) return this.#connectBy(hostname, () => connectorTo(host))
    trustSystemAuthorities()
    const asked = this.#proxies.get(origin) ?? findProxyAgent(origin)
    this.#proxies.set(origin, asked)
    const proxy = await asked
    return proxy
      ? this.#connectBy(origin, () => tunnelThrough(proxy))
      : this.#connectBy("", () => ({ lookup: lookUp }))
  }

  /** A connection that the network has lost can seem to be open for minutes. Another network has other proxies. */
  reconnect(): void {
    for (const dispatcher of this.#dispatchers.values()) void dispatcher.close()
    this.#dispatchers.clear()
    this.#proxies.clear()
  }

  #connectBy(name: string, makeConnector: () => object): Dispatcher {
    const dispatcher = this.#dispatchers.get(name) ?? makeAgent(makeConnector())
    this.#dispatchers.set(name, dispatcher)
    return dispatcher
  }
}

const toResolverRule = ({ name, address }: PrivateHost): string => `MAP ${name} ${address}`

function toPin({ authority }: PrivateHost): string {
  const key = new X509Certificate(authority).publicKey.export({ type: "spki", format: "der" })
  return createHash("sha256").update(key).digest("base64")
}

/** Names under `.localhost` are this machine for the browser; the system does not always know them. */
const lookUp: ConnectionOptions["lookup"] = (host, options, callback) => {
  lookup(host.endsWith(".localhost") ? "localhost" : host, options, callback)
}

function connectorTo(host: PrivateHost) {
  return (_target: unknown, connected: Connected): void => {
    const socket = connectToPrivateHost(host)
    const fail = (error: Error): void => connected(error, null)
    socket.once("error", fail).once("secureConnect", () => {
      socket.off("error", fail)
      connected(null, socket)
    })
  }
}

let trustsSystem = false

/** Organizations add authorities of their own to the system, also for proxies that look into what passes. */
function trustSystemAuthorities(): void {
  if (trustsSystem) return
  trustsSystem = true
  const known = [...getCACertificates("default"), ...getCACertificates("system")]
  setDefaultCACertificates([...new Set(known)])
}

interface Target {
  readonly hostname: string
  readonly port: string
}

function tunnelThrough(agent: Agent) {
  return ({ hostname, port }: Target, connected: Connected): void => {
    const servername = isIP(hostname) ? "" : hostname
    const target = { host: hostname, port: Number(port || 443), servername }
    agent.createConnection(target, (error, socket) => {
      connected(error ?? null, error ? null : socket)
    })
  }
}

function makeAgent(connect: object): Dispatcher {
  // Node shows the class of its HTTP client only through the one that `fetch` uses.
  const shared = Reflect.get(globalThis, Symbol.for("undici.globalDispatcher.1")) as Dispatcher
  const Agent = shared.constructor as new (options: object) => Dispatcher
  return new Agent({ connect })
}
