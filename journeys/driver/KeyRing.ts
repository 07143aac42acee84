import { Message, sessionBus, Variant, type MessageBus } from "@jellybrick/dbus-next"
import { spawn, spawnSync, type ChildProcessByStdio } from "node:child_process"
import { once } from "node:events"
import type { Readable, Writable } from "node:stream"

/** Tells where the bus is, and keeps it until nobody holds the other end: however we end, it ends. */
const tellAndWait = `echo "$DBUS_SESSION_BUS_ADDRESS"; exec cat`

type BusProcess = ChildProcessByStdio<Writable, Readable, null>

/** The system's store for keys, on a message bus of its own. It keeps one key, as the app asks. */
export class KeyRing {
  readonly environment: NodeJS.ProcessEnv
  readonly #busProcess: BusProcess
  readonly #bus: MessageBus

  /** False on machines without a message bus, as Macs are. */
  static readonly isAvailable = spawnSync("dbus-run-session", ["--version"]).status === 0

  static async start(): Promise<KeyRing> {
    const busProcess = spawn("dbus-run-session", ["--", "sh", "-c", tellAndWait], {
      stdio: ["pipe", "pipe", "ignore"]
    })
    const [line] = (await once(busProcess.stdout, "data")) as [Buffer]
    const ring = new KeyRing(busProcess, line.toString().trim())
    await ring.#bus.requestName("org.freedesktop.secrets")
    return ring
  }

  private constructor(busProcess: BusProcess, address: string) {
    this.environment = { DBUS_SESSION_BUS_ADDRESS: address }
    this.#busProcess = busProcess
    this.#bus = sessionBus({ busAddress: address.replace(/,guid=.*/, "") })
    this.#bus.addMethodHandler((call) => this.#answer(call))
  }

  async stop(): Promise<void> {
    this.#bus.disconnect()
    this.#busProcess.stdin.end()
    await once(this.#busProcess, "exit")
  }

  #key: Buffer | null = null
  #isLocked = false

  /** From now on it asks its user before it gives out the key, who takes their time. */
  lock(): void {
    this.#isLocked = true
  }

  /** The user closes the question without an answer. */
  stayLocked(): void {
    const [iface, body] = ["org.freedesktop.Secret.Prompt", [true, new Variant("s", "")]] as const
    this.#bus.send(Message.newSignal("/prompt", iface, "Completed", "bv", [...body]))
  }

  #answer(call: Message): boolean {
    const reply = (signature: string, ...body: unknown[]): boolean => {
      this.#bus.send(Message.newMethodReturn(call, signature, body))
      return true
    }
    switch (call.member) {
      case "OpenSession":
        return reply("vo", new Variant("s", ""), "/session")
      case "SearchItems":
        return this.#isLocked
          ? reply("aoao", [], ["/item"])
          : reply("aoao", this.#key ? ["/item"] : [], [])
      case "GetSecret":
        return reply("(oayays)", ["/session", Buffer.alloc(0), this.#key, "text/plain"])
      case "ReadAlias":
        return reply("o", "/collection")
      case "Unlock":
        return this.#isLocked ? reply("aoo", [], "/prompt") : reply("aoo", call.body[0], "/")
      case "Prompt":
        return reply("")
      case "CreateItem":
        this.#key = (call.body[1] as [string, Buffer, Buffer, string])[2]
        return reply("oo", "/item", "/")
      default:
        return false
    }
  }
}
