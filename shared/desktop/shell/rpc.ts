import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

export class ShellRpcs extends RpcGroup.make(
  /** The look of all windows, whether the user or the system has chosen it. */
  Rpc.make("theme.changes", { success: Schema.Literals(["light", "dark"]), stream: true })
) {}
