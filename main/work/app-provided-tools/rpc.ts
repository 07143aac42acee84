/*
 * Builds the handlers through which pages list tools, allow a call and run it. Registry and
 * permission policy are made once for the layer and shared: the yes that allowCall stores is what
 * executeCallback looks up later. Local MCP tools are added to the catalogue only; a run reaches
 * the app's own tools alone.
 */
import { Effect } from "effect"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { getAppProvidedToolTaskName } from "#shared/records/app-provided-tools/index.ts"
import {
  AppProvidedToolFailed,
  AppProvidedToolsRpcs
} from "#shared/records/app-provided-tools/rpc.ts"
import { AuthService } from "../../service/account/index.ts"
import { addLocalMcpToolGroups } from "./addLocalMcpToolGroups.ts"
import type { RegisteredGroup } from "./createAppProvidedToolsRegistry.ts"
import { listToolsForWork } from "./listToolsForWork.ts"
import { LocalMcpHost } from "./LocalMcpHost.ts"
import { makeWorkAppProvidedTools } from "./makeWorkAppProvidedTools.ts"
import { toAppProvidedToolsCatalogWire } from "./toAppProvidedToolsCatalogWire.ts"
import { ToolPermissionPolicy } from "./ToolPermissionPolicy.ts"

/** Answers the pages for the app's own tools, and lists those of the user's programs beside them. */
export const appProvidedToolsRpcs = (groups: readonly RegisteredGroup[]) =>
  AppProvidedToolsRpcs.toLayer(
    Effect.gen(function* () {
      // Taken once here and provided to each listing below, so the handler itself asks for no
      // service.
      const host = yield* LocalMcpHost
      const { forgetWith } = yield* AuthService
      const policy = new ToolPermissionPolicy()
      // Forgetting clears each yes and raises the policy's generation. The next call that reaches
      // the registry notices the new number and drops the finished results.
      yield* forgetWith(Effect.sync(() => policy.forget()))
      const registry = makeWorkAppProvidedTools(groups, policy)
      const ownCatalog = registry.getCatalog()
      // Holds full task names such as cellar__heat, the form in which requests name a tool. It is
      // worked out once, as the own catalogue does not change.
      const needsYes = new Set(
        ownCatalog.groups.flatMap(({ name, tools }) =>
          tools
            .filter(({ requiresConfirmation }) => requiresConfirmation)
            .map((tool) => getAppProvidedToolTaskName(name, tool.name))
        )
      )

      // In executeCallback the permission is checked before the registry is asked, so even a
      // result that is already held is not given without a yes that still stands.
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
          needsYes.has(request.name) && !policy.isAllowed(request)
            ? new AppProvidedToolFailed({ message: "The user has not allowed this call" })
            : Effect.tryPromise({
                // An unknown tool, input that does not fit, and an error of the tool itself all
                // arrive here as a rejection, and leave as one kind of failure with the message
                // kept.
                try: () => registry.executeCallback(request),
                catch: (cause) =>
                  new AppProvidedToolFailed({
                    message: messageOf(cause)
                  })
              }),
        "appProvidedTools.allowCall": (call) => Effect.sync(() => policy.allow(call))
      })
    })
  )
