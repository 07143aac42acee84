import { Message, sessionBus, Variant, type MessageBus } from "@jellybrick/dbus-next"
import { spawn, spawnSync, type ChildProcess } from "node:child_process"
import { once } from "node:events"

/** The system's store for keys, on a message bus of its own. It keeps one key, as the app asks. */
export class KeyRing {
  readonly environment: NodeJS.ProcessEnv
  readonly #daemon: ChildProcess
  readonly #bus: MessageBus

  /** False on machines without a message bus, as Macs are. */
  static readonly isAvailable = spawnSync("dbus-daemon", ["--version"]).status === 0

  static async start(): Promise<KeyRing> {
    const daemon = spawn("dbus-daemon", ["--session", "--nofork", "--print-address"], {
      stdio: ["ignore", "pipe", "inherit"]
    })
    const [line] = (await once(daemon.stdout, "data")) as [Buffer]
    const address = line.toString().trim()
    const ring = new KeyRing(daemon, address)
    await ring.#bus.requestName("org.freedesktop.secrets")
    return ring
  }

  private constructor(daemon: ChildProcess, address: string) {
    this.environment = { DBUS_SESSION_BUS_ADDRESS: address }
    this.#daemon = daemon
    this.#bus = sessionBus({ busAddress: address.replace(/,guid=.*/, "") })
    this.#bus.addMethodHandler((call) => this.#answer(call))
  }

  async stop(): Promise<void> {
    this.#bus.disconnect()
    this.#daemon.kill()
    await once(this.#daemon, "exit")
  }

  #key: Buffer | null = null

  #answer(call: Message): boolean {
    const reply = (signature: string, ...body: unknown[]): boolean => {
      this.#bus.send(Message.newMethodReturn(call, signature, body))
      return true
    }
    switch (call.member) {
      case "OpenSession":
        return reply("vo", new Variant("s", ""), "/session")
      case "SearchItems":
        return reply("aoao", this.#key ? ["/item"] : [], [])
      case "GetSecret":
        return reply("(oayays)", ["/session", Buffer.alloc(0), this.#key, "text/plain"])
      case "ReadAlias":
        return reply("o", "/collection")
      case "Unlock":
        return reply("aoo", call.body[0], "/")
      case "CreateItem":
        this.#key = (call.body[1] as [string, Buffer, Buffer, string])[2]
        return reply("oo", "/item", "/")
      default:
        return false
    }
  }
}
