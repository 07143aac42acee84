/*
 * Serves three calls to pages: a stream that opens a voice connection, a send into it, and a
 * stream that holds the microphone. Connecting puts a socket into a map under its session id, and
 * sending looks it up there. Both streams tie what they acquire to their own lifetime, so a page
 * that goes away frees it. Locking the screen takes the microphone and gives it straight back,
 * which tells the present holder to end and leaves no holder behind.
 */
import { Effect, Queue, Stream } from "effect"
import { connectToPrivateHost, type PrivateHost } from "#desktop-shell"
import { VoiceInputRpcs, type VoiceSocketEvent } from "#shared/desktop/voice-input/rpc.ts"
import { DesktopApp, listen } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { createWsHandshakes } from "../../service/account/index.ts"
import { resolveWendleWsURL } from "../live-transcription/index.ts"
import { takeMicrophone } from "./takeMicrophone.ts"
import { VoiceSocket } from "./VoiceSocket.ts"

/** Connects pages with the service while somebody speaks into a message. */
export const voiceInputRpcs = (privateHosts: readonly PrivateHost[]) =>
  VoiceInputRpcs.toLayer(
    Effect.gen(function* () {
      const { session, power } = yield* DesktopApp
      // Behind a locked screen nobody sees that somebody listens.
      yield* listen(power, "lock", () => takeMicrophone(() => {})())
      const buildHandshake = createWsHandshakes({
        cookies: session.cookies,
        privateHosts,
        connectToPrivateHost
      })
      // Shared by connecting and sending. A message for an id without an entry is silently
      // dropped, be it before connecting or after the stream has ended.
      const sockets = new Map<string, VoiceSocket>()
      return VoiceInputRpcs.of({
        "voiceInput.connect": ({ sessionId }) =>
          Subscription.events(
            Stream.callback<VoiceSocketEvent>((queue) =>
              Effect.acquireRelease(
                Effect.sync(() => {
                  const socket = new VoiceSocket({
                    resolveURL: () => resolveWendleWsURL(),
                    buildHandshake,
                    tell: (event) => void Queue.offerUnsafe(queue, event)
                  })
                  sockets.set(sessionId, socket)
                  return socket
                }),
                (socket) =>
                  Effect.sync(() => {
                    // Runs when the stream ends, whether the page unsubscribes or is interrupted.
                    sockets.delete(sessionId)
                    socket.close()
                  })
              )
            )
          ),
        "voiceInput.send": ({ sessionId, message }) =>
          Effect.sync(() => sockets.get(sessionId)?.send(message)),
        "voiceInput.takeMicrophone": () =>
          Subscription.events(
            Stream.callback<"taken">((queue) =>
              Effect.acquireRelease(
                Effect.sync(() => takeMicrophone(() => void Queue.offerUnsafe(queue, "taken"))),
                (giveBack) => Effect.sync(giveBack)
              )
            )
          )
      })
    })
  )
