/*
 * Answers the pages' module RPCs from two services: the commands handler is passed on as it is,
 * while the key presses are turned into a subscription of events.
 */
import { Effect } from "effect"
import { ModuleCommandRpcs } from "#shared/desktop/modules/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { OskaModuleHosts } from "./OskaModuleHosts.ts"
import { PanelKeys } from "./PanelKeys.ts"

export const moduleCommandRpcs = ModuleCommandRpcs.toLayer(
  Effect.gen(function* () {
    const { commandsFor } = yield* OskaModuleHosts
    const { presses } = yield* PanelKeys
    return {
      "oskaModules.commandsFor": commandsFor,
      "oskaModules.panelKeys": () => Subscription.events(presses)
    }
  })
)
