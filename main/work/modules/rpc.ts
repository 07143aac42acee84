/*
 * Answers the `oskaModules.commandsFor` call with the function of that name from
 * `OskaModuleHosts`.
 */
import { Effect } from "effect"
import { ModuleCommandRpcs } from "#shared/desktop/modules/index.ts"
import { OskaModuleHosts } from "./OskaModuleHosts.ts"

export const moduleCommandRpcs = ModuleCommandRpcs.toLayer(
  Effect.map(OskaModuleHosts, ({ commandsFor }) => ({ "oskaModules.commandsFor": commandsFor }))
)
