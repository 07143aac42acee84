import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { OskaModuleScope } from "./OskaModuleScope.ts"

/** Asks modules which of their commands fit something. */
export interface OskaModuleCommandQuery<Input> {
  readonly id: string
  readonly input: Schema.Codec<Input, unknown>
}

/** What can be done with a link. */
export const uriCommandQuery = {
  id: "uri",
  input: Schema.Struct({ url: Schema.URLFromString })
} satisfies OskaModuleCommandQuery<{ readonly url: URL }>

const ModuleCommand = Schema.Struct({
  moduleId: Schema.String,
  /** Of the module's own commands, whose texts say what it does. */
  commandId: Schema.String,
  input: Schema.Json,
  /** What a click on the thing itself does. */
  primary: Schema.Boolean
})
export type ModuleCommand = typeof ModuleCommand.Type

const PanelKeyPress = Schema.Struct({
  /** Of the tab that shows the view. */
  instanceId: Schema.String,
  /** The keybinding command that the key means. */
  commandId: Schema.String
})
export type PanelKeyPress = typeof PanelKeyPress.Type

export class ModuleCommandRpcs extends RpcGroup.make(
  /** Commands of all modules that work in the scope, module after module. */
  Rpc.make("oskaModules.commandsFor", {
    payload: { scope: OskaModuleScope, queryId: Schema.String, input: Schema.Json },
    success: Schema.Array(ModuleCommand)
  }),
  /** Keys pressed in a view inside a panel never reach the page. */
  Rpc.make("oskaModules.panelKeys", { success: PanelKeyPress, stream: true })
) {}
