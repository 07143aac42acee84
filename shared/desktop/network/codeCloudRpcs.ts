import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** The way to what coding needs of the cloud. */
export class CodeCloudRpcs extends RpcGroup.make(
  /** Whether the last questions got there. The current state first. */
  Rpc.make("codeCloud.reachable", { success: Schema.Boolean, stream: true })
) {}
