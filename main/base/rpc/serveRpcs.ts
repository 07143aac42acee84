import { Cause, Effect, Fiber, Layer, Option, Queue, Stream } from "effect"
import { RpcSchema, RpcSerialization, RpcServer, type Rpc, type RpcGroup } from "effect/rpc"
import type { RpcPort } from "#shared/desktop/rpc/index.ts"
import { IpcPorts } from "./IpcPorts.ts"
import { PageAddresses } from "./PageAddresses.ts"

/**
 * Serves a group to every page that asks for a port. Needs the layers with the group's handlers, which may
 * ask `pages` who speaks to them.
 */
export const serveRpcs = <Rpcs extends Rpc.Any>(
  group: RpcGroup.RpcGroup<Rpcs>,
  pages = new PageAddresses()
) => Layer.effectDiscard(Effect.forkScoped(serve(group))).pipe(Layer.provide(pagePorts(pages)))

const serve = Effect.fnUntraced(function* <Rpcs extends Rpc.Any>(group: RpcGroup.RpcGroup<Rpcs>) {
  const scope = yield* Effect.scope
  return yield* RpcServer.make(group, {
    disableTracing: true,
    // A broken handler fails its own request and not all others of the page.
    disableFatalDefects: true,
    onRequest: (effect, { tag }) => {
      const logged = Effect.tapCause(effect, (cause) =>
        Cause.hasDies(cause)
          ? Effect.logError("A request of a page broke off", { tag }, cause)
          : Effect.void
      )
      const { successSchema } = group.requests.get(tag) as unknown as Rpc.AnyWithProps
      if (RpcSchema.isStreamSchema(successSchema)) return logged
      // A page that reloads or closes does not stop halfway what its user has asked for.
      return Effect.flatMap(Effect.forkIn(logged, scope, { startImmediately: true }), Fiber.join)
    }
  })
})

/** All pages' ports as the one transport of the server; each port is a client of its own. */
const pagePorts = (pages: PageAddresses) =>
  Layer.effect(
    RpcServer.Protocol,
    RpcServer.Protocol.make(
      Effect.fnUntraced(function* (receive) {
        const { requests } = yield* IpcPorts
        const run = Effect.runForkWith(yield* Effect.context())
        const ports = new Map<number, RpcPort>()
        const disconnects = yield* Queue.unbounded<number>()
        let lastId = 0

        const open = (port: RpcPort, readUrl: () => string | null): void => {
          const id = ++lastId
          const forget = (): void => {
            ports.delete(id)
            pages.remove(id)
            Queue.offerUnsafe(disconnects, id)
          }
          ports.set(id, port)
          pages.add(id, readUrl)
          port.onClose(forget)
          port.onMessage((message) => {
            const received = Effect.suspend(() => receive(id, message as never))
            run(
              Effect.catchDefect(received, () =>
                Effect.sync(() => {
                  port.close()
                  forget()
                })
              )
            )
          })
        }
        yield* Effect.forkScoped(
          Stream.runForEach(requests, ({ accept, readUrl }) =>
            Effect.sync(() => Option.map(accept(), (port) => open(port, readUrl)))
          )
        )
        yield* Effect.addFinalizer(() => Effect.sync(() => ports.forEach((port) => port.close())))

        return {
          disconnects,
          send: (id, response) => Effect.sync(() => ports.get(id)?.postMessage(response)),
          end: () => Effect.void,
          clientIds: Effect.sync(() => new Set(ports.keys())),
          initialMessage: Effect.succeedNone,
          supportsAck: true,
          supportsTransferables: false,
          supportsSpanPropagation: false,
          supportsNotifications: false,
          codecFor: RpcSerialization.json.codecFor
        }
      })
    )
  )
