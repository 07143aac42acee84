/*
 * Builds the service that runs modules in the main process, around one map of hosts by module id.
 * Storages, session folders, scopes and the desktop panels module are wired together in an order
 * that matters. Ports and command queries first pass `servesIn`, which asks whether the module
 * exists and takes that kind of scope. The functions for sessions and accounts keep running
 * scopes, known folders and stored values in step when one of them ends.
 */
import { Context, Effect, Layer } from "effect"
import {
  hostIdOfOskaModuleScope,
  makeOskaModuleSettingsStore,
  type ModuleCommand,
  type OskaModuleScope
} from "#shared/desktop/modules/index.ts"
import type { DesktopApp } from "../../base/app/index.ts"
import type { IpcPortRequest } from "../../base/rpc/index.ts"
import type { LocalSyncedStores } from "../../base/synced-store/index.ts"
import type { MainWindow } from "../../desktop/shell/index.ts"
import { makeAgentTools } from "./agent-tools/makeAgentTools.ts"
import { createDesktopPanelsModuleMain } from "./desktop-panels/createDesktopPanelsModuleMain.ts"
import { makePanelDispatch } from "./desktop-panels/makePanelDispatch.ts"
import { makeReadMetadataForTabs } from "./desktop-panels/readMetadataForTabs.ts"
import type { OskaModuleHost } from "./OskaModuleHost.ts"
import type { ModuleSessionSource } from "./OskaModuleSession.ts"
import { makeDescribeScope } from "./scopes/makeDescribeScope.ts"
import {
  makeModuleScopes,
  ModuleScopeUnavailable,
  type ModuleScopeKey
} from "./scopes/ModuleScopes.ts"
import { makeResolveScopeContext } from "./scopes/resolveScopeContext.ts"
import { SessionFolders } from "./scopes/SessionFolders.ts"
import { ModuleStorages } from "./storage/ModuleStorages.ts"

export interface ModuleHostsOptions<Services> {
  readonly hosts: readonly OskaModuleHost<Services>[]
  /** Where a code session works. */
  readonly resolveSession: ModuleSessionSource["resolve"]
  readonly syncedStores: Pick<LocalSyncedStores, "getLocalSyncedStore">
  /** Where modules keep what is theirs. */
  readonly folder: string
}

/**
 * Taken from what `makeHosts` returns, so a function added there is part of the service without a
 * second declaration.
 */
type Made = Effect.Success<ReturnType<typeof makeHosts>>

/** The modules' sides in the main process: each runs for itself in each of its scopes. */
export class OskaModuleHosts extends Context.Service<OskaModuleHosts, Made>()(
  "modules/OskaModuleHosts"
) {
  static readonly layer = <Services>(options: ModuleHostsOptions<Services>) =>
    Layer.effect(OskaModuleHosts, makeHosts(options))
}

const makeHosts = Effect.fnUntraced(function* <Services>({
  hosts: given,
  resolveSession,
  syncedStores,
  folder
}: ModuleHostsOptions<Services>) {
  const folders = new SessionFolders()
  // Acquired before the scopes, because finalizers run in reverse: whatever the scopes register
  // for their end runs first, and then the layer waits for `settled`.
  const storages = yield* Effect.acquireRelease(
    Effect.sync(() => new ModuleStorages(folder)),
    (storages) => Effect.promise(() => storages.settled())
  )
  const describe = makeDescribeScope({
    sessions: { resolve: resolveSession, watch: (id) => folders.watch(id) },
    storages,
    settings: makeOskaModuleSettingsStore(syncedStores.getLocalSyncedStore)
  })
  // A later host with the same id replaces an earlier one.
  const moduleById = new Map<string, OskaModuleHost<Services | DesktopApp | MainWindow>>(
    given.map((host) => [host.module.id, host])
  )
  const scopes = yield* makeModuleScopes({ hosts: moduleById, describe })
  const resolveScopeContext = makeResolveScopeContext(scopes)
  const desktopPanels = createDesktopPanelsModuleMain({
    hosts: given,
    dispatch: makePanelDispatch(moduleById, resolveScopeContext),
    readMetadataForTabs: makeReadMetadataForTabs(scopes.connectionsOf)
  })
  // This has to come after the scopes and the dispatch, since the panels module is built from both
  // and they take the map. It has to come before `agentTools` below, which lists the map's values
  // at once and would otherwise miss the tab tools.
  moduleById.set(desktopPanels.module.id, desktopPanels)
  // Taken once here and provided to `commandsFor`, so its callers don't have to bring what the
  // resolvers need.
  const services = yield* Effect.context<Services | DesktopApp | MainWindow>()
  // False both for an unknown id and for a module that does not list the kind. A module whose
  // scopes are ["work"] is refused for a scope with another tag.
  const servesIn = ({ moduleId, scope: { _tag: kind } }: ModuleScopeKey): boolean =>
    moduleById.get(moduleId)?.module.scopes.includes(kind) ?? false

  return {
    agentTools: makeAgentTools([...moduleById.values()], resolveScopeContext),

    /** Gives a page its port to a module, which begins if it has to. */
    connect: (key: ModuleScopeKey, request: IpcPortRequest) =>
      servesIn(key)
        ? scopes.connect(key, request)
        : new ModuleScopeUnavailable({ message: `There is no module ${key.moduleId} here` }),

    commandsFor: Effect.fnUntraced(function* ({ scope, queryId, input }: CommandsRequest) {
      // Hosts are asked side by side, but `Effect.forEach` keeps their order in the result,
      // whoever answers first.
      const commands = yield* Effect.forEach(
        [...moduleById.values()].filter(({ module }) => servesIn({ moduleId: module.id, scope })),
        (host) => {
          const { module } = host
          // A host without resolvers counts as one with an empty list, and adds no commands.
          const resolvers = host.commandResolvers?.(describe(module, scope)) ?? []
          const fitting = resolvers.filter((resolver) => resolver.queryId === queryId)
          return Effect.forEach(fitting, ({ resolve }) =>
            Effect.map(resolve(input), (found) =>
              found.map((command): ModuleCommand => ({ moduleId: module.id, ...command }))
            )
          )
        },
        { concurrency: "unbounded" }
      )
      // The lists are nested by host, then by resolver: [[[a, b], []], [[c]]] becomes [a, b, c].
      return commands.flat(2)
    }, Effect.provide(services)),

    /** What the code backend tells of its sessions. */
    sessions: {
      suspend: async (codeSessionId: string) => scopes.holds.hold(codeSessionId),
      dispose: (codeSessionId: string) => scopes.dispose(codeSessionId),
      removeStorage: async (codeSessionId: string) => {
        // The session is forbidden and its folder forgotten before the first wait, and only then
        // does the removal of its storage begin.
        scopes.forbid(codeSessionId)
        folders.forget(codeSessionId)
        await storages.remove(codeSessionId)
      },
      cwdChanged: (codeSessionId: string, cwd: string) => folders.tell(codeSessionId, cwd)
    },

    /** Another account has sessions of its own. */
    forgetSessions: Effect.promise(() => {
      // The folders go before the scopes are disposed of. A rejected disposal becomes a defect,
      // not an error that callers find in the type.
      folders.forgetAll()
      return scopes.disposeSessions()
    }),

    /** Nothing that ran for one person is there for the next. */
    forgetAccount: Effect.promise(async () => {
      folders.forgetAll()
      // Waits for the scopes to end before the work storage is removed. A module that is still
      // running could otherwise write its value again afterwards.
      await scopes.disposeAll()
      await storages.remove(hostIdOfOskaModuleScope({ _tag: "work" }))
    })
  }
})

interface CommandsRequest {
  readonly scope: OskaModuleScope
  readonly queryId: string
  readonly input: unknown
}
