/*
 * Answers pages that ask for a module: it checks the sender, decodes the request and hands the key
 * to connect, together with the means to deliver a port. The handler stays registered until the
 * layer's scope closes.
 */
import { Effect, Layer, Option, Schema } from "effect"
import type { App, ChannelEvent } from "#desktop-shell"
import { OskaModuleChannels, OskaModuleScope } from "#shared/desktop/modules/index.ts"
import { toRpcPort } from "#shared/desktop/rpc/index.ts"
import { OskaModuleHosts } from "./OskaModuleHosts.ts"

export interface ServedModules {
  readonly app: Pick<App, "channels" | "createPorts">
  /** Whose documents may reach modules. */
  readonly origins: readonly string[]
}

const Connection = Schema.Struct({
  connectionId: Schema.String,
  moduleId: Schema.String,
  scope: OskaModuleScope
})

/** Gives pages a port to each module. A module that cannot be reached refuses, and says why. */
export const serveOskaModules = ({ app, origins }: ServedModules) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      const { connect } = yield* OskaModuleHosts
      const run = Effect.runPromiseWith(yield* Effect.context())

      const answer = ({ sender, senderFrame: frame }: ChannelEvent, request: unknown) => {
        // An embedded frame is refused even when its origin is listed, since only the sender's
        // main frame passes.
        if (!frame || frame !== sender.mainFrame || !origins.includes(frame.origin)) {
          throw new Error("Only the app's own pages reach modules")
        }
        // Throws on a malformed request. The connectionId is no part of the key: it goes back with
        // the port, so that the page can tell which request the port belongs to.
        const { connectionId, ...key } = Schema.decodeUnknownSync(Connection)(request)
        const accept = () => {
          // The frame may have gone since it asked, and then no ports are made.
          if (frame.isDestroyed()) return Option.none()
          const [own, theirs] = app.createPorts()
          frame.post(OskaModuleChannels.PORT, connectionId, [theirs])
          return Option.some(toRpcPort(own))
        }
        // Read at each call, because the frame's address can change after it has connected.
        const readUrl = () => (frame.isDestroyed() ? null : frame.url)
        return run(connect(key, { webContentsId: sender.id, readUrl, accept }))
      }
      yield* Effect.acquireRelease(
        Effect.sync(() => app.channels.handle(OskaModuleChannels.CONNECT, answer)),
        (stop) => Effect.sync(stop)
      )
    })
  )
