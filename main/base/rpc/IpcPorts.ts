import { Context, Effect, Layer, Option, Queue, Stream } from "effect"
import type { App, ChannelEvent } from "#desktop-shell"
import { IpcPortChannels, toRpcPort, type RpcPort } from "#shared/desktop/rpc/index.ts"

/** A page asks for its private port. */
export interface IpcPortRequest {
  readonly webContentsId: number
  /** The address that the document shows now; null when it has gone. */
  readonly readUrl: () => string | null
  /** Gives the main process's end, or nothing when the page has gone or navigated meanwhile. */
  readonly accept: () => Option.Option<RpcPort>
}

export interface IpcPortOptions {
  readonly app: Pick<App, "channels" | "createPorts">
  /** Whose documents may have a port. */
  readonly origins: readonly string[]
  /** Tells pages of one origin apart that may ask for different things. */
  readonly isAllowed?: (event: ChannelEvent) => boolean
}

/** Hands private ports to the app's pages. */
export class IpcPorts extends Context.Service<
  IpcPorts,
  { readonly requests: Stream.Stream<IpcPortRequest> }
>()("rpc/IpcPorts") {
  static readonly layer = ({ app, origins, isAllowed = () => true }: IpcPortOptions) =>
    Layer.effect(
      IpcPorts,
      Effect.gen(function* () {
        const requests = yield* Queue.unbounded<IpcPortRequest>()

        const hear = (event: ChannelEvent): void => {
          const { sender, senderFrame: frame } = event
          if (!frame || frame !== sender.mainFrame || !origins.includes(frame.origin)) return
          if (!isAllowed(event)) return
          const { url } = frame
          const accept = () => {
            const isSamePage =
              !sender.isDestroyed() &&
              !frame.isDestroyed() &&
              frame === sender.mainFrame &&
              frame.url === url
            if (!isSamePage) return Option.none()
            const [own, theirs] = app.createPorts()
            frame.post(IpcPortChannels.PORT, null, [theirs])
            return Option.some(toRpcPort(own))
          }
          const readUrl = () => (frame.isDestroyed() ? null : frame.url)
          Queue.offerUnsafe(requests, { webContentsId: sender.id, readUrl, accept })
        }
        yield* Effect.acquireRelease(
          Effect.sync(() => app.channels.on(IpcPortChannels.CONNECT, hear)),
          (stop) => Effect.sync(stop)
        )
        return IpcPorts.of({ requests: Stream.fromQueue(requests) })
      })
    )
}
