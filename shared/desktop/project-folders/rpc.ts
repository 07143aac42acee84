import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** Folders of this machine that people work in. */
export class ProjectFolderRpcs extends RpcGroup.make(
  /** Has the user pick a folder or make one. Null when they do neither. */
  Rpc.make("projectFolders.choose", { success: Schema.NullOr(Schema.String) })
) {}
