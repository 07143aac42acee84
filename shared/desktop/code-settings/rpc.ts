import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** What becomes of an agent's work on this machine when its user quits. */
export const quitChoices = ["ask", "stop", "resume"] as const
export type QuitChoice = (typeof quitChoices)[number]
const QuitChoiceSchema = Schema.Literals(quitChoices)

const SecurityPluginState = Schema.Union([
  /** The app ships none, or nothing can run it. */
  Schema.Struct({ status: Schema.Literal("not_loaded") }),
  Schema.Struct({ status: Schema.Literal("rejected") }),
  /** The user has another one of that name, in this folder. */
  Schema.Struct({ status: Schema.Literal("replaced"), root: Schema.String }),
  Schema.Struct({
    status: Schema.Literal("loaded"),
    enabled: Schema.Boolean,
    /** Decided by an administrator. */
    locked: Schema.Boolean,
    collidesWith: Schema.Array(Schema.String)
  })
])
export type SecurityPluginState = typeof SecurityPluginState.Type

/** Settings of coding on this machine. */
export class CodeLocalSettingsRpcs extends RpcGroup.make(
  Rpc.make("codeLocalSettings.keepAwake", { success: Schema.Boolean }),
  Rpc.make("codeLocalSettings.setKeepAwake", { payload: { enabled: Schema.Boolean } }),
  Rpc.make("codeLocalSettings.quitRunningTasks", { success: QuitChoiceSchema }),
  Rpc.make("codeLocalSettings.setQuitRunningTasks", { payload: { choice: QuitChoiceSchema } }),
  Rpc.make("codeLocalSettings.oskaSecurityPlugin", { success: SecurityPluginState }),
  Rpc.make("codeLocalSettings.setOskaSecurityPluginEnabled", {
    payload: { enabled: Schema.Boolean },
    success: Schema.Struct({ turnedOff: Schema.Array(Schema.String) })
  })
) {}
