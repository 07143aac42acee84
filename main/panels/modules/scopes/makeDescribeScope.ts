/*
 * Builds the function that turns a module and a scope into the session, storage and settings that
 * the module's host starts with. Storage is picked by the session's hostId and the module's id,
 * but settings by the module's id alone, so they are shared between its scopes.
 */
import { Effect, Queue, Stream } from "effect"
import {
  decodeOskaModuleSettings,
  type OskaModule,
  type OskaModuleSettingsStore
} from "#shared/desktop/modules/index.ts"
import type { ModuleScope } from "../OskaModuleHost.ts"
import { moduleSessionForScope, type ModuleSessionSource } from "../OskaModuleSession.ts"
import type { ModuleStorages } from "../storage/ModuleStorages.ts"
import type { ModuleScopeKey } from "./ModuleScopes.ts"

export interface ScopeParts {
  readonly sessions: ModuleSessionSource
  readonly storages: ModuleStorages
  readonly settings: OskaModuleSettingsStore
}

/** Puts together what a module gets for a scope. */
export function makeDescribeScope({ sessions, storages, settings }: ScopeParts) {
  const sessionFor = moduleSessionForScope(sessions)
  return (module: OskaModule, scope: ModuleScopeKey["scope"]): ModuleScope => {
    const { id } = module
    const session = sessionFor(scope)
    // Decoded anew at each call, so a reader gets what the store holds now.
    const get = () => decodeOskaModuleSettings(module, settings.get(id))
    return {
      session,
      storage: storages.of(session.hostId, id),
      settings: {
        get,
        changes: currentAndNext(get, (listener) => settings.subscribe(id, listener))
      }
    }
  }
}

const currentAndNext = <Value>(
  get: () => Value,
  subscribe: (listener: () => void) => () => void
): Stream.Stream<Value> =>
  Stream.callback((values) =>
    Effect.acquireRelease(
      Effect.sync(() => {
        // The current value is queued and the listener attached in one synchronous step, so no
        // change falls between them. The listener gets no value, hence the second read.
        Queue.offerUnsafe(values, get())
        return subscribe(() => Queue.offerUnsafe(values, get()))
      }),
      (stop) => Effect.sync(stop)
    )
  )
