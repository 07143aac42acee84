import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** This app on this machine, as the service and the user's other devices know it. */
export const Installation = Schema.Struct({
  /** The same after each start. Asks and threads of bots name the installation that they are about. */
  clientId: Schema.String,
  /** What its user calls the computer. */
  machine: Schema.String
})
export type Installation = typeof Installation.Type

export class BotRpcs extends RpcGroup.make(
  Rpc.make("bots.readInstallation", { success: Installation })
) {}
