/*
 * Routes messages by channel name. A call goes to the one function registered for its channel, a
 * plain message to each of its listeners, and `post` goes the other way, to frames. `DocumentWire`
 * hands over what a document sent, with an event that describes the sender.
 */
import { packBytes, type Packed } from "../in-page/codec.ts"
import type { MessageToPage } from "../in-page/messages.ts"
import type { ChannelEvent, Channels } from "../interface/App.ts"
import type { Frame } from "../interface/Page.ts"
import type { DocumentWire } from "./DocumentWire.ts"

type Answer = (event: ChannelEvent, ...args: unknown[]) => unknown
type Listener = (event: ChannelEvent, ...args: unknown[]) => void

/** As all frames of the shell are. */
interface WiredFrame extends Frame {
  readonly wire: DocumentWire | null
}

export class ChannelTable implements Channels {
  #answers = new Map<string, Answer>()
  #listeners = new Map<string, Set<Listener>>()

  handle(channel: string, answer: Answer): () => void {
    if (this.#answers.has(channel)) throw new Error(`The channel ${channel} has a handler already`)
    this.#answers.set(channel, answer)
    return () => {
      // A remover that is called late leaves alone a different handler that has taken the channel
      // since.
      if (this.#answers.get(channel) === answer) this.#answers.delete(channel)
    }
  }

  on(channel: string, listener: Listener): () => void {
    const listeners = this.#listeners.get(channel) ?? new Set()
    this.#listeners.set(channel, listeners.add(listener))
    return () => listeners.delete(listener)
  }

  post(frames: Iterable<Frame>, channel: string, data: unknown): void {
    const message: MessageToPage = ["event", channel, data, []]
    let packed: Packed | null = null
    // Packed once, for the first frame that has a wire; without such a frame nothing is packed.
    for (const frame of frames) {
      ;(frame as WiredFrame).wire?.sendPacked((packed ??= packBytes(message)))
    }
  }

  async invoke(channel: string, event: ChannelEvent, args: readonly unknown[]): Promise<unknown> {
    const answer = this.#answers.get(channel)
    if (!answer) throw new Error(`No handler for the channel ${channel}`)
    // A throw in the handler becomes a rejection, which `DocumentWire` sends back as a failure.
    return answer(event, ...args)
  }

  send(channel: string, event: ChannelEvent, args: readonly unknown[]): void {
    for (const listener of this.#listeners.get(channel) ?? []) listener(event, ...args)
  }
}
