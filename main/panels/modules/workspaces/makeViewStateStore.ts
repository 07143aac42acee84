import { Effect, Option, Schema } from "effect"
import { resolve } from "node:path"
import type { ModuleStorage } from "../OskaModuleHost.ts"

export interface ViewStateStore<ViewState> {
  /** Names the folder to pages, and in what is stored. */
  readonly workspaceKey: string
  readonly read: Effect.Effect<ViewState>
  readonly write: (state: ViewState) => Effect.Effect<void>
}

const decodeViews = Schema.decodeUnknownOption(Schema.Record(Schema.String, Schema.Json))

const viewsIn = (stored: unknown): Readonly<Record<string, Schema.Json>> =>
  Option.getOrElse(decodeViews(stored), () => ({}))

/** Keeps how a module showed each folder. A session that comes back to one finds it so. */
export function makeViewStateStore<ViewState>(
  schema: Schema.Codec<ViewState, Schema.Json>,
  createViewState: () => ViewState
) {
  const decode = Schema.decodeUnknownOption(schema)
  const encode = Schema.encodeSync(schema)
  return (folder: string, storage: ModuleStorage): ViewStateStore<ViewState> => {
    const workspaceKey = resolve(folder)
    return {
      workspaceKey,
      read: Effect.map(storage.read, (stored) =>
        Option.getOrElse(decode(viewsIn(stored)[workspaceKey]), createViewState)
      ),
      write: (state) =>
        storage.update((stored) => ({ ...viewsIn(stored), [workspaceKey]: encode(state) }))
    }
  }
}
