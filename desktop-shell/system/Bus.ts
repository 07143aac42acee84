import type { MessageBus } from "@jellybrick/dbus-next"
import type { EventEmitter } from "node:events"
import { withinTime } from "../withinTime.ts"

type Library = typeof import("@jellybrick/dbus-next")

/** An object behind a name on the bus, seen through one of its interfaces. */
export interface BusObject {
  readonly destination: string
  readonly path: string
  readonly interface: string
}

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
    const connection = kind === "session" ? library.sessionBus() : library.systemBus()
    await new Promise((resolve, reject) => {
      connection.once("connect", () => resolve(null))
      // It stays, since an error that nobody hears would end the process.
      ;(connection as EventEmitter).on("error", reject)
    })
    return new Bus(library, connection)
  }

  /** The answer's values, typed by what the method's documentation says. */
  async call<Answer extends unknown[]>(
    object: BusObject,
    member: string,
    signature = "",
    body: unknown[] = []
  ): Promise<Answer> {
    const message = new this.#library.Message({ ...object, member, signature, body })
    const answer = await withinTime(this.#connection.call(message), answerLimitMs)
    return (answer?.body ?? []) as Answer
  }

  /** Settles when no signal can be missed any more. */
  async listen(
    object: BusObject,
    member: string,
    listener: (...content: never[]) => void
  ): Promise<void> {
    const { destination, path } = object
    this.#connection.on("message", (message) => {
      const isSignal = message.type === this.#library.MessageType.SIGNAL
      if (isSignal && message.path === path && message.member === member) {
        listener(...(message.body as never[]))
      }
    })
    const rule = `type='signal',sender='${destination}',path='${path}',interface='${object.interface}',member='${member}'`
    await this.call(busItself, "AddMatch", "s", [rule])
  }

  variant(signature: string, value: unknown): unknown {
    return new this.#library.Variant(signature, value)
  }

  disconnect(): void {
    this.#connection.disconnect()
  }
}

const busItself: BusObject = {
  destination: "org.freedesktop.DBus",
  path: "/org/freedesktop/DBus",
  interface: "org.freedesktop.DBus"
}
