import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { MinimumVersionState, UpdateCheckState } from "./states.ts"

/** Which version of the app runs, whether that will do, and how to get another one. */
export class UpdateRpcs extends RpcGroup.make(
  Rpc.make("updates.minimumVersion", { success: MinimumVersionState, stream: true }),
  Rpc.make("updates.checkState", { success: UpdateCheckState, stream: true }),
  /** Whether the notes to the running version can be shown. */
  Rpc.make("updates.whatsNew", {
    success: Schema.Struct({ isAvailable: Schema.Boolean }),
    stream: true
  }),
  Rpc.make("updates.requestWhatsNew"),
  /** Looks for a newer version and downloads it. */
  Rpc.make("updates.check"),
  /** Ends the app, installs what was downloaded and starts it again. */
  Rpc.make("updates.install"),
  /** Goes on with this version after a download that failed. */
  Rpc.make("updates.dismiss"),
  /** Ends the app, so that a newer one can take its place. */
  Rpc.make("updates.quit")
) {}
