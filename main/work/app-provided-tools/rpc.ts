import { Effect } from "effect"
import { getAppProvidedToolTaskName } from "#shared/records/app-provided-tools/index.ts"
import {
  AppProvidedToolFailed,
  AppProvidedToolsRpcs,
  type AppProvidedToolCall
} from "#shared/records/app-provided-tools/rpc.ts"
import { addLocalMcpToolGroups } from "./addLocalMcpToolGroups.ts"
import {
  createAppProvidedToolsRegistry,
  type RegisteredGroup
} from "./createAppProvidedToolsRegistry.ts"
import { listToolsForWork } from "./listToolsForWork.ts"
import { LocalMcpHost } from "./LocalMcpHost.ts"
import { toAppProvidedToolsCatalogWire } from "./toAppProvidedToolsCatalogWire.ts"

/** Answers the pages for the app's own tools, and lists those of the user's programs beside them. */
export const appProvidedToolsRpcs = (groups: readonly RegisteredGroup[]) =>
  AppProvidedToolsRpcs.toLayer(
    Effect.gen(function* () {
      const host = yield* LocalMcpHost
      const registry = createAppProvidedToolsRegistry(groups)
      const ownCatalog = registry.getCatalog()
      const needsYes = new Set(
        ownCatalog.groups.flatMap(({ name, tools }) =>
          tools
            .filter(({ requiresConfirmation }) => requiresConfirmation)
            .map((tool) => getAppProvidedToolTaskName(name, tool.name))
        )
      )
      const allowed = new Set<string>()

      return AppProvidedToolsRpcs.of({
        "appProvidedTools.catalog": () =>
          Effect.map(Effect.provideService(listToolsForWork(), LocalMcpHost, host), (listing) =>
            toAppProvidedToolsCatalogWire(
              listing.status === "listed"
                ? addLocalMcpToolGroups(ownCatalog, listing.tools).catalog
                : ownCatalog
            )
          ),
        "appProvidedTools.executeCallback": (request) =>
          needsYes.has(request.name) && !allowed.has(keyOf(request))
            ? new AppProvidedToolFailed({ message: "The user has not allowed this call" })
            : Effect.tryPromise({
                try: () => registry.executeCallback(request),
                catch: (cause) =>
                  new AppProvidedToolFailed({
                    message: cause instanceof Error ? cause.message : String(cause)
                  })
              }),
        "appProvidedTools.allowCall": (call) => Effect.sync(() => void allowed.add(keyOf(call)))
      })
    })
  )

/** A yes to one tool is none to another under the same id. */
const keyOf = ({ callbackId, name }: AppProvidedToolCall) => JSON.stringify([callbackId, name])
