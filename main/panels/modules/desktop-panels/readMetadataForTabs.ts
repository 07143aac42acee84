/*
 * Asks the modules behind a session's open tabs for metadata, once per host, and returns what they
 * told as a map by host. The reads run side by side, each with its own time limit, so the waits
 * for slow modules do not add up.
 */
import { Effect } from "effect"
import { codeSessionScope, type OskaModuleScope } from "#shared/desktop/modules/index.ts"
import type { ModuleConnections } from "../OskaModuleHost.ts"
import type { MetadataByHost, WorkbenchTab } from "./formatTabEntry.ts"
import type { PanelByKind } from "./panelKinds.ts"

/** The agent gets its list also when a module hangs. */
const METADATA_TIMEOUT = "2 seconds"

interface TabsOfSession {
  readonly tabs: readonly WorkbenchTab[]
  readonly panelByKind: PanelByKind
  readonly codeSessionId: string
}

/** What the modules tell of their open tabs. One that does not run has nothing to tell. */
export const makeReadMetadataForTabs =
  (
    connectionsOf: (key: { moduleId: string; scope: OskaModuleScope }) => ModuleConnections | null
  ) =>
  ({ tabs, panelByKind, codeSessionId }: TabsOfSession): Effect.Effect<MetadataByHost> => {
    // Tabs of a kind without a registered panel are grouped under undefined, and the check for a
    // host below drops them.
    const tabsByHost = Map.groupBy(tabs, ({ kind }) => panelByKind.get(kind)?.host)
    const scope = codeSessionScope(codeSessionId)
    const reads = [...tabsByHost].flatMap(([host, own]) => {
      const connections = host && connectionsOf({ moduleId: host.module.id, scope })
      if (!host || !connections?.readTabMetadata) return []
      // A timeout, failure or defect becomes an empty list, which flat removes, so that host is
      // absent from the map while the others stay.
      return [
        connections.readTabMetadata(own.map(({ instanceId }) => instanceId)).pipe(
          Effect.timeout(METADATA_TIMEOUT),
          Effect.map((metadata) => [[host, metadata] as const]),
          Effect.catchCause(() => Effect.succeed([]))
        )
      ]
    })
    return Effect.map(
      Effect.all(reads, { concurrency: "unbounded" }),
      (told) => new Map(told.flat())
    )
  }
