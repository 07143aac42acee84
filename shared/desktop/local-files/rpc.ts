import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** Files of this machine, as pages show them. */
export class LocalFileRpcs extends RpcGroup.make(
  /** Where pages find a picture of this machine. Any other file's address leads nowhere. */
  Rpc.make("codeLocal.signLocalPath", {
    payload: { absolutePath: Schema.String },
    success: Schema.String
  }),
  /** The address of the user's own folder, with a slash at its end. */
  Rpc.make("codeLocal.homeFolderUrl", { success: Schema.String })
) {}
