/*
 * Takes over upgraded HTTP connections and speaks the live transcription protocol on them. Each
 * connection gets a Listener of its own, so counts and sentences are not shared between computers.
 * Sound comes in as base64 chunks, and words go out as JSON as soon as the Listener gives them.
 */
import type { IncomingMessage } from "node:http"
import type { Duplex } from "node:stream"
import { type WebSocket, WebSocketServer } from "ws"
import {
  liveTranscriptionMessages,
  type LiveTranscriptionServiceMessage
} from "#shared/service/liveTranscription.ts"
import { refuseUpgrade } from "../base/refuseUpgrade.ts"
import { Listener } from "./Listener.ts"

const PING_INTERVAL_MS = 15_000

/** Where computers bring the sound of a meeting, and get its words while people speak. */
export class TranscriptionDoor {
  readonly #server = new WebSocketServer({ noServer: true })

  accept(request: IncomingMessage, socket: Duplex, head: Buffer, personId: string | null): void {
    if (personId === null) refuseUpgrade(socket, 401)
    else this.#server.handleUpgrade(request, socket, head, transcribe)
  }
}

function transcribe(computer: WebSocket): void {
  const say = (message: LiveTranscriptionServiceMessage): void =>
    computer.send(JSON.stringify(message))
  const listener = new Listener((words) => say({ type: "transcription.delta", ...words }))
  const pings = setInterval(() => say({ type: "ping" }), PING_INTERVAL_MS)
  // An error ends the connection, and its close event then stops the pings, which would otherwise
  // go on for a socket that is gone.
  computer.on("close", () => clearInterval(pings)).on("error", () => computer.terminate())
  computer.on("message", (data) => {
    const message = liveTranscriptionMessages.client.parse(JSON.parse((data as Buffer).toString()))
    switch (message.type) {
      case "meeting.start":
        say({ type: "meeting.ready" })
        break
      case "audio.chunk":
        listener.hear(message.channel, Buffer.from(message.data, "base64"), message.sequenceNumber)
        break
      case "meeting.end":
        // Comes before the done message, because it may still send the last sentence.
        listener.finish()
        say({ type: "meeting.done", status: "success" })
        break
      default:
        message satisfies never
    }
  })
}
