/*
 * Plays the service side of voice input over a WebSocket. `accept` delays, refuses or upgrades a
 * connection as the trouble it is given says, and `writeDown` then serves that one computer. Audio
 * goes to a `Listener`, which gives back words from the fixed sentences; these leave at once as
 * deltas, while corrected texts wait for the end.
 */
import type { IncomingMessage } from "node:http"
import type { Duplex } from "node:stream"
import { setTimeout } from "node:timers/promises"
import { type WebSocket, WebSocketServer } from "ws"
import { voiceInputMessages, type VoiceInputServiceMessage } from "#shared/service/voiceInput.ts"
import { refuseUpgrade } from "../base/refuseUpgrade.ts"
import { Listener } from "../meetings/Listener.ts"

/** What everybody says into their messages. */
const sentences = [
  "Which stalls at the harbour market sell goat cheese?",
  "Please add the prices of last week.",
  "And tell me who opens on Sunday."
]

/** What goes wrong with the next connections. */
export interface VoiceInputTrouble {
  readonly delayMs?: number
  readonly status?: number
  /** The connection breaks after so many words. */
  readonly isCut?: boolean
  /**
   * Counts only together with `isCut`: with 2, two words arrive and the third breaks the
   * connection.
   */
  readonly wholeParts?: number
}

/** Where computers bring what people say into a message, and get the words meanwhile. */
export class VoiceInputDoor {
  readonly #server = new WebSocketServer({ noServer: true })

  async accept(
    request: IncomingMessage,
    socket: Duplex,
    head: Buffer,
    personId: string | null,
    { delayMs = 0, status, isCut = false, wholeParts = 0 }: VoiceInputTrouble
  ): Promise<void> {
    // Comes before every outcome, so a refusal is late as well.
    await setTimeout(delayMs)
    if (personId === null) refuseUpgrade(socket, 401)
    else if (status !== undefined) refuseUpgrade(socket, status)
    else {
      // `Infinity` is never equal to a word count, so such a connection is not cut.
      this.#server.handleUpgrade(request, socket, head, (computer) =>
        writeDown(computer, isCut ? wholeParts : Infinity)
      )
    }
  }
}

function writeDown(computer: WebSocket, wordsUntilCut: number): void {
  const say = (message: VoiceInputServiceMessage): void => computer.send(JSON.stringify(message))
  const finished: string[] = []
  let wordCount = 0
  let frameCount = 0
  const listener = new Listener(
    ({ text, isCorrection }) => {
      if (isCorrection) finished.push(text)
      else if (wordCount === wordsUntilCut) computer.terminate()
      else say({ type: "transcription.text.delta", text: wordCount++ === 0 ? text : ` ${text}` })
    },
    { audio_in: sentences, audio_out: [] }
  )
  // An `error` event that nobody listens to would be thrown.
  computer.on("error", () => computer.terminate())
  computer.on("message", (data) => {
    const message = voiceInputMessages.client.parse(JSON.parse((data as Buffer).toString()))
    switch (message.type) {
      case "session.update":
        say({ type: "session.updated" })
        break
      case "audio.append":
        listener.hear("audio_in", Buffer.from(message.audio, "base64"), frameCount++)
        break
      case "audio.end":
        // Has to come before the join, so that a correction which the listener hands over on
        // finishing still gets into the final text.
        listener.finish()
        say({ type: "transcription.done", text: finished.join(" ") })
        computer.close()
        break
      default:
        // Fails the type check as soon as the protocol gains a message without a case here.
        message satisfies never
    }
  })
  say({ type: "session.created" })
}
