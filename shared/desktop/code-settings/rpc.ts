import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** What becomes of an agent's work on this machine when its user quits. */
export const quitChoices = ["ask", "stop", "resume"] as const
export type QuitChoice = (typeof quitChoices)[number]
const QuitChoiceSchema = Schema.Literals(quitChoices)

/** What agents on this machine work for: they rest until their user is back there. */
const LeftAccount = Schema.Literals(["organization", "account"])
export type LeftAccount = typeof LeftAccount.Type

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

/** A switch, and what keeps the user from turning it. */
const LockableSetting = Schema.Struct({
  enabled: Schema.Boolean,
  lock: Schema.NullOr(Schema.String)
})

/** What becomes of the pull requests of new sessions. */
const PrAutomationsState = Schema.Union([
  Schema.Struct({ status: Schema.Literal("unavailable") }),
  Schema.Struct({
    status: Schema.Literal("known"),
    /** Whether the runtime can follow pull requests at all. */
    available: Schema.Boolean,
    autoFix: LockableSetting,
    autoMerge: LockableSetting,
    archiveOnMerge: LockableSetting
  })
])
export type PrAutomationsState = typeof PrAutomationsState.Type

/** Settings of coding on this machine. */
export class CodeLocalSettingsRpcs extends RpcGroup.make(
  Rpc.make("codeLocalSettings.keepAwake", { success: Schema.Boolean }),
  Rpc.make("codeLocalSettings.setKeepAwake", { payload: { enabled: Schema.Boolean } }),
  Rpc.make("codeLocalSettings.quitRunningTasks", { success: QuitChoiceSchema }),
  Rpc.make("codeLocalSettings.setQuitRunningTasks", { payload: { choice: QuitChoiceSchema } }),
  /** Asks what becomes of running tasks, as at quitting. False when the user stays. */
  Rpc.make("codeLocalSettings.settleRunningTasks", {
    payload: { leaving: LeftAccount },
    success: Schema.Boolean
  }),
  Rpc.make("codeLocalSettings.oskaSecurityPlugin", { success: SecurityPluginState }),
  Rpc.make("codeLocalSettings.setOskaSecurityPluginEnabled", {
    payload: { enabled: Schema.Boolean },
    success: Schema.Struct({ turnedOff: Schema.Array(Schema.String) })
  }),
  Rpc.make("codeLocalSettings.prAutomations", { success: PrAutomationsState, stream: true }),
  Rpc.make("codeLocalSettings.setPrAutomations", {
    payload: {
      autoFix: Schema.optionalKey(Schema.Boolean),
      autoMerge: Schema.optionalKey(Schema.Boolean),
      archiveOnMerge: Schema.optionalKey(Schema.Boolean)
    }
  }),
  /** Agents may show a website in the app's browser without asking from now on. */
  Rpc.make("codeLocalSettings.allowBrowserDomain", { payload: { origin: Schema.String } }),
  /** The user waits for the agent's runtime: it may start at once, however lately it has failed to. */
  Rpc.make("codeLocalSettings.hurry"),
  /** The user's connectors have changed, and the agent's runtime keeps a list of them. */
  Rpc.make("codeLocalSettings.connectorsChanged")
) {}
