/*
 * Listens on one channel for pages that want to reach a module, and hands each accepted request to
 * the server of that module and scope. A server is started by the first request for its pair and
 * found again in `started` by later ones. Requests travel to it through a queue, and the server
 * calls `accept` to make the ports. All servers live in the layer's scope and end with it.
 */
import { Effect, Layer, Option, Queue, Schema, Stream } from "effect"
import type { Rpc, RpcGroup } from "effect/rpc"
import type { App, ChannelEvent } from "#desktop-shell"
import {
  OskaModuleChannels,
  OskaModuleScope,
  oskaModuleScopeKey,
  type OskaModule
} from "#shared/desktop/modules/index.ts"
import { toRpcPort } from "#shared/desktop/rpc/index.ts"
import { IpcPorts, serveRpcs, type IpcPortRequest } from "../../base/rpc/index.ts"

/** The side of a module that runs in the main process. */
export interface OskaModuleHost {
  readonly module: OskaModule
  /** Answers the module's group, for one scope. */
  readonly handlers: (scope: OskaModuleScope) => Layer.Layer<never>
}

export interface ServedModules {
  readonly app: Pick<App, "channels" | "createPorts">
  /** Whose documents may reach modules. */
  readonly origins: readonly string[]
  readonly hosts: readonly OskaModuleHost[]
}

const Connection = Schema.Struct({
  connectionId: Schema.String,
  moduleId: Schema.String,
  scope: OskaModuleScope
})

/** Gives pages a port to each module. Its host begins with the first one in a scope, and stays. */
export const serveOskaModules = ({ app, origins, hosts }: ServedModules) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      // `connect` is a plain callback outside any Effect, so it needs the context captured here to
      // start fibers.
      const run = Effect.runForkWith(yield* Effect.context())
      const lifetime = yield* Effect.scope
      const started = new Map<string, Queue.Queue<IpcPortRequest>>()

      const start = ({ module, handlers }: OskaModuleHost, scope: OskaModuleScope) => {
        // Holds what is offered before the server begins to read, since building it is not waited
        // for.
        const requests = Effect.runSync(Queue.unbounded<IpcPortRequest>())
        const ports = Layer.succeed(IpcPorts, { requests: Stream.fromQueue(requests) })
        const group = module.rpc as RpcGroup.RpcGroup<Rpc.Any>
        const served = serveRpcs(group).pipe(Layer.provide([handlers(scope), ports]))
        run(Layer.buildWithScope(served, lifetime))
        return requests
      }
      const connect = ({ sender, senderFrame: frame }: ChannelEvent, request: unknown): void => {
        // Turns away a frame that is gone, one inside a page, and a page of another origin, before
        // the request is even decoded.
        if (!frame || frame !== sender.mainFrame || !origins.includes(frame.origin)) {
          throw new Error("Only the app's own pages reach modules")
        }
        const { connectionId, moduleId, scope } = Schema.decodeUnknownSync(Connection)(request)
        const { _tag: kind } = scope
        const host = hosts.find(({ module }) => module.id === moduleId)
        // Also true without a host: `undefined` is not `true`. A module that exists but does not
        // serve this kind of scope gets the same error.
        if (!host?.module.scopes.includes(kind))
          throw new Error(`There is no module ${moduleId} here`)
        // As a JSON array, the two parts can't run into each other: `a` with `bc` differs from
        // `ab` with `c`.
        const key = JSON.stringify([moduleId, oskaModuleScopeKey(scope)])
        const requests = started.get(key) ?? start(host, scope)
        started.set(key, requests)
        // Runs later, when the server takes the request. The page may have gone by then, so ports
        // are made here and not before.
        const accept = () => {
          if (frame.isDestroyed()) return Option.none()
          const [own, theirs] = app.createPorts()
          frame.post(OskaModuleChannels.PORT, connectionId, [theirs])
          return Option.some(toRpcPort(own))
        }
        Queue.offerUnsafe(requests, { webContentsId: sender.id, url: frame.url, accept })
      }
      yield* Effect.acquireRelease(
        Effect.sync(() => app.channels.handle(OskaModuleChannels.CONNECT, connect)),
        (stop) => Effect.sync(stop)
      )
    })
  )
