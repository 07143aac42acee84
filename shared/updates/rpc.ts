import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const MinimumVersionState = Schema.NullOr(
  Schema.Struct({
    /** The service answers newer apps only. */
    reason: Schema.Literal("outdated"),
    currentVersion: Schema.String,
    minimumVersion: Schema.String,
    /** Somebody else brings this install up to date: it cannot do so itself. */
    dialog: Schema.Struct({ status: Schema.Literal("managed") })
  })
)
/** Why the app cannot go on as it is; null when it can. */
export type MinimumVersionState = typeof MinimumVersionState.Type

/** Which version of the app runs, and whether that will do. */
export class UpdateRpcs extends RpcGroup.make(
  Rpc.make("updates.minimumVersion", { success: MinimumVersionState, stream: true }),
  /** Ends the app, so that a newer one can take its place. */
  Rpc.make("updates.quit")
) {}
