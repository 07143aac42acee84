import type { Message, MessageBus } from "@jellybrick/dbus-next"
import type { EventEmitter } from "node:events"
import { withinTime } from "../../withinTime.ts"
import { plainBody } from "./plain.ts"
import { sessionBusSocket } from "./sessionBusSocket.ts"

type Library = typeof import("@jellybrick/dbus-next")

/** An object behind a name on the bus, seen through one of its interfaces. */
export interface BusObject {
  readonly destination: string
  readonly path: string
  readonly interface: string
}

/** What another program asks of an object of ours. */
export interface BusCall {
  readonly interface: string
  readonly member: string
  /** Variants are unwrapped. */
  readonly body: readonly unknown[]
}

/** What an object of ours answers: its types, as the bus writes them, and the values. */
export type BusAnswer = readonly [signature: string, body: unknown[]]

/** What D-Bus libraries allow by custom. */
const answerLimitMs = 25_000

/** A connection to one of the desktop's message buses. */
export class Bus {
  #library: Library
  #connection: MessageBus

  private constructor(library: Library, connection: MessageBus) {
    this.#library = library
    this.#connection = connection
  }

  /** Fails where there is no such bus. The library loads here: it would cost the start 70 ms. */
  static async connect(kind: "session" | "system"): Promise<Bus> {
    const library = await import("@jellybrick/dbus-next")
    const connection =
      kind === "session" ? library.sessionBus(findSessionBus()) : library.systemBus()
    await new Promise((resolve, reject) => {
      connection.once("connect", () => resolve(null))
      // It stays, since an error that nobody hears would end the process.
      ;(connection as EventEmitter).on("error", reject)
    })
    return new Bus(library, connection)
  }

  /** The answer's values, typed by what the method's documentation says; variants are unwrapped. */
  async call<Answer extends unknown[]>(
    object: BusObject,
    member: string,
    signature = "",
    body: unknown[] = []
  ): Promise<Answer> {
    const message = new this.#library.Message({ ...object, member, signature, body })
    const answer = await withinTime(this.#connection.call(message), answerLimitMs)
    return plainBody(answer?.signature ?? "", answer?.body ?? []) as Answer
  }

  /**
   * Settles when no signal can be missed any more, with the function that ends the listening. With
   * `first` only signals come that begin with this text.
   */
  async listen(
    object: BusObject,
    member: string,
    listener: (...content: never[]) => void,
    first?: string
  ): Promise<() => void> {
    const { destination, path } = object
    const hear = (message: Message): void => {
      const isSignal = message.type === this.#library.MessageType.SIGNAL
      const isMeant = first === undefined || message.body[0] === first
      if (isSignal && isMeant && message.path === path && message.member === member) {
        listener(...(plainBody(message.signature, message.body) as never[]))
      }
    }
    this.#connection.on("message", hear)
    const rule = `type='signal',sender='${destination}',path='${path}',interface='${object.interface}',member='${member}'${first === undefined ? "" : `,arg0='${first}'`}`
    await this.call(busItself, "AddMatch", "s", [rule])
    return () => {
      this.#connection.off("message", hear)
      this.call(busItself, "RemoveMatch", "s", [rule]).catch(() => {})
    }
  }

  /** Answers for an object at a path of this connection; null for what the object does not know. */
  serve(ownPath: string, answer: (call: BusCall) => BusAnswer | null): void {
    this.#connection.addMethodHandler((message: Message) => {
      if (message.path !== ownPath) return false
      const { interface: name, member, signature, body } = message
      const reply = answer({ interface: name, member, body: plainBody(signature, body) })
      if (!reply) return false
      const [types, values] = reply
      this.#connection.send(this.#library.Message.newMethodReturn(message, types, values))
      return true
    })
  }

  /** Tells everybody who listens that something has changed in an object of ours. */
  tell(
    { path, interface: name }: Omit<BusObject, "destination">,
    member: string,
    signature = "",
    body: unknown[] = []
  ): void {
    const signal = this.#library.Message.newSignal(path, name, member, signature, body)
    this.#connection.send(signal)
  }

  /** What the bus calls this connection, such as ":1.42". */
  get name(): string {
    return this.#connection.name ?? ""
  }

  variant(signature: string, value: unknown): unknown {
    return new this.#library.Variant(signature, value)
  }

  disconnect(): void {
    this.#connection.disconnect()
  }
}

/** The library takes an address as it is written, escapes included. */
function findSessionBus(): { readonly busAddress?: string } {
  const socket = sessionBusSocket(process.env["DBUS_SESSION_BUS_ADDRESS"] ?? "")
  if (socket === undefined) return {}
  const isAbstract = socket.startsWith("\0")
  return { busAddress: isAbstract ? `unix:abstract=${socket.slice(1)}` : `unix:path=${socket}` }
}

export const busItself: BusObject = {
  destination: "org.freedesktop.DBus",
  path: "/org/freedesktop/DBus",
  interface: "org.freedesktop.DBus"
}
