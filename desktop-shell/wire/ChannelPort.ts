import { Emitter } from "../Emitter.ts"
import type { Port } from "../interface/Port.ts"

interface PortEvents {
  message: [{ readonly data: unknown }]
  close: []
}

/** One end of a pair in the main process; the other end may have gone to a page. */
export class ChannelPort extends Emitter<PortEvents> implements Port {
  #other!: ChannelPort
  #isOpen = true
  /** What happened before `start`, in order. */
  #waiting: (() => void)[] | null = []

  static pair(): readonly [ChannelPort, ChannelPort] {
    const [first, second] = [new ChannelPort(), new ChannelPort()]
    first.#other = second
    second.#other = first
    return [first, second]
  }

  postMessage(data: unknown): void {
    if (this.#isOpen) this.#other.#happen(() => this.#other.emit("message", { data }))
  }

  start(): void {
    // Listeners may cause new events, which come after those that wait.
    for (const event of this.#waiting ?? []) event()
    this.#waiting = null
  }

  /** Tells the other end; nobody hears of the close that is their own. */
  close(): void {
    if (!this.#isOpen) return
    this.#isOpen = false
    this.#other.#end()
  }

  #end(): void {
    if (!this.#isOpen) return
    this.#isOpen = false
    this.#happen(() => this.emit("close"))
  }

  #happen(event: () => void): void {
    if (this.#waiting) this.#waiting.push(event)
    else event()
  }
}
