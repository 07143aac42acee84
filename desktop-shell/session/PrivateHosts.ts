import { createHash, X509Certificate } from "node:crypto"
import { lookup } from "node:dns"
import type { ConnectionOptions, TLSSocket } from "node:tls"
import type { PrivateHost } from "../interface/App.ts"
import { connectToPrivateHost } from "./connectToPrivateHost.ts"

type Dispatcher = NonNullable<RequestInit["dispatcher"]>
type Connected = (error: Error | null, socket: TLSSocket | null) => void

/** Leads the browser, and the requests of the main process, to hosts that only the app knows. */
export class PrivateHosts {
  readonly #hosts: readonly PrivateHost[]
  readonly #dispatchers = new Map<string, Dispatcher>()
  #publicDispatcher: Dispatcher | undefined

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
  dispatcherTo(url: string): Dispatcher {
    const { hostname } = new URL(url)
    const host = this.#hosts.find(({ name }) => name === hostname)
    if (!host) return (this.#publicDispatcher ??= makeAgent({ lookup: lookUp }))
    const dispatcher = this.#dispatchers.get(hostname) ?? makeAgent(connectorTo(host))
    this.#dispatchers.set(hostname, dispatcher)
    return dispatcher
  }

  /** A connection that the network has lost can seem to be open for minutes. */
  reconnect(): void {
    for (const dispatcher of this.#dispatchers.values()) void dispatcher.close()
    void this.#publicDispatcher?.close()
    this.#dispatchers.clear()
    this.#publicDispatcher = undefined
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

function makeAgent(connect: object): Dispatcher {
  // Node shows the class of its HTTP client only through the one that `fetch` uses.
  const shared = Reflect.get(globalThis, Symbol.for("undici.globalDispatcher.1")) as Dispatcher
  const Agent = shared.constructor as new (options: object) => Dispatcher
  return new Agent({ connect })
}
