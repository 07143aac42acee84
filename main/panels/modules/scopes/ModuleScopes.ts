import { Cause, Data, Effect, Exit, Fiber, Layer, Option, Queue, Scope, Stream } from "effect"
import type { Rpc, RpcGroup } from "effect/rpc"
import {
  hostIdOfOskaModuleScope,
  type OskaModule,
  type OskaModuleScope
} from "#shared/desktop/modules/index.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { IpcPorts, serveRpcs, type IpcPortRequest } from "../../../base/rpc/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { waitAtMost } from "../../../base/waits/index.ts"
import type { ModuleConnections, ModuleScope, OskaModuleHost } from "../OskaModuleHost.ts"
import { ScopeHolds } from "./ScopeHolds.ts"

/** A module works for a scope. The session may be gone, or the module's host did not start. */
export class ModuleScopeUnavailable extends Data.TaggedError("ModuleScopeUnavailable")<{
  readonly message: string
  readonly cause?: unknown
}> {}

/** Each module runs once for each of its scopes. */
export interface ModuleScopeKey {
  readonly moduleId: string
  readonly scope: OskaModuleScope
}

interface StartedModule {
  readonly connections: ModuleConnections
  /** Pages that want a port to the module. */
  readonly ports: Queue.Queue<IpcPortRequest>
}

interface RunningModule {
  readonly hostId: string
  readonly lifetime: Scope.Closeable
  readonly start: Fiber.Fiber<StartedModule, unknown>
}

/** What a module leaves behind may hang. The session's deletion goes on without it. */
const END_TIMEOUT_MS = 10_000

const logger = getLogger("modules")

export interface ModuleScopesOptions<Services> {
  readonly hosts: ReadonlyMap<string, OskaModuleHost<Services>>
  readonly describe: (module: OskaModule, scope: OskaModuleScope) => ModuleScope
}

export type ModuleScopes = Effect.Success<ReturnType<typeof makeModuleScopes>>

/** The running modules. One begins when somebody first needs it, and all end with the effect's scope. */
export const makeModuleScopes = Effect.fnUntraced(function* <Services>({
  hosts,
  describe
}: ModuleScopesOptions<Services>) {
  const all = yield* Effect.scope
  const run = Effect.runForkWith(yield* Effect.context<Services>())
  const running = new Map<string, RunningModule>()
  const holds = new ScopeHolds()
  /** Of deleted sessions. Pages may still ask for them. */
  const gone = new Set<string>()

  function start(name: string, { moduleId, scope }: ModuleScopeKey): RunningModule {
    const lifetime = Scope.forkUnsafe(all)
    const begun = Effect.suspend(() => {
      const host = hosts.get(moduleId)
      return host ? begin(host, describe(host.module, scope)) : noSuchModule
    }).pipe(
      Scope.provide(lifetime),
      Effect.onError((cause) => {
        if (!Cause.hasInterruptsOnly(cause)) {
          logger.warn(`The module ${moduleId} did not start`, { cause })
        }
        return Scope.close(lifetime, Exit.void)
      })
    )
    const module = { hostId: hostIdOfOskaModuleScope(scope), lifetime, start: run(begun) }
    running.set(name, module)
    return module
  }

  /** Works with a module, and no longer than the module itself. */
  const runInScope = Effect.fnUntraced(function* <Value, Failure>(
    key: ModuleScopeKey,
    work: (module: StartedModule) => Effect.Effect<Value, Failure>
  ) {
    const hostId = hostIdOfOskaModuleScope(key.scope)
    yield* Effect.promise(() => holds.released(hostId))
    if (gone.has(hostId)) return yield* ended
    const name = nameOf(key)
    const module = running.get(name) ?? start(name, key)
    const started = yield* Effect.mapError(outcomeOf(module.start), (cause) => {
      // Who asks again gets another one.
      if (running.get(name) === module) running.delete(name)
      const reason = messageOf(cause)
      return new ModuleScopeUnavailable({
        message: `The module ${key.moduleId} did not start: ${reason}`,
        cause
      })
    })
    const working = yield* Effect.forkIn(work(started), module.lifetime)
    return yield* Effect.onInterrupt(outcomeOf(working), () => Fiber.interrupt(working))
  })

  async function endAll(isMeant: (hostId: string) => boolean): Promise<void> {
    const modules = [...running].filter(([, { hostId }]) => isMeant(hostId))
    for (const [name] of modules) running.delete(name)
    await Promise.all(modules.map(([, module]) => end(module)))
  }

  return {
    runInScope,
    holds,
    /** Gives a page a port to the module. */
    connect: (key: ModuleScopeKey, { accept, ...page }: IpcPortRequest) => {
      const hostId = hostIdOfOskaModuleScope(key.scope)
      const held = () => Option.map(accept(), (port) => holds.holding(hostId, port))
      return runInScope(key, ({ ports }) => Queue.offer(ports, { ...page, accept: held }))
    },
    /** Null when the module does not run. */
    connectionsOf: (key: ModuleScopeKey): ModuleConnections | null => {
      const started = running.get(nameOf(key))?.start.pollUnsafe()
      return started && Exit.isSuccess(started) ? started.value.connections : null
    },
    dispose: (hostId: string) => endAll((id) => id === hostId),
    disposeSessions: () => endAll((id) => id !== hostIdOfOskaModuleScope({ _tag: "work" })),
    disposeAll: () => endAll(() => true),
    /** Nothing begins for the scope any more. */
    forbid: (hostId: string): void => void gone.add(hostId)
  }
})

const begin = Effect.fnUntraced(function* <Services>(
  host: OskaModuleHost<Services>,
  scope: ModuleScope
) {
  const connections = yield* host.start(scope)
  const ports = yield* Queue.unbounded<IpcPortRequest>()
  const group = host.module.rpc as RpcGroup.RpcGroup<Rpc.Any>
  const requests = Layer.succeed(IpcPorts, { requests: Stream.fromQueue(ports) })
  const served = serveRpcs(group).pipe(Layer.provide([connections.rpc, requests]))
  // Without it, the layers of the app's own server would be taken, and with them its ports.
  yield* Layer.build(Layer.fresh(served))
  return { connections, ports }
})

async function end({ lifetime, start }: RunningModule): Promise<void> {
  const ending = Effect.runPromise(
    Effect.andThen(Fiber.interrupt(start), Scope.close(lifetime, Exit.void))
  )
  if (await waitAtMost(END_TIMEOUT_MS, ending)) await ending
  else logger.warn("A module takes long to end")
}

const nameOf = ({ moduleId, scope }: ModuleScopeKey): string =>
  JSON.stringify([moduleId, hostIdOfOskaModuleScope(scope)])

const noSuchModule = Effect.fail(new ModuleScopeUnavailable({ message: "There is no such module" }))

const ended = new ModuleScopeUnavailable({ message: "The session has ended" })

/** Another's interruption is a failure for who waits, and not their own end. */
const outcomeOf = <Value, Failure>(
  fiber: Fiber.Fiber<Value, Failure>
): Effect.Effect<Value, Failure | ModuleScopeUnavailable> =>
  Effect.flatMap(
    Fiber.await(fiber),
    (exit): Effect.Effect<Value, Failure | ModuleScopeUnavailable> =>
      Exit.isFailure(exit) && Cause.hasInterruptsOnly(exit.cause) ? Effect.fail(ended) : exit
  )
