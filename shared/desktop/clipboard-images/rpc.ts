import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** Pictures that the clipboard names by their addresses, which the pages may not read. */
export class ClipboardImageRpcs extends RpcGroup.make(
  /** As a data URL. Null for what is no picture, too large, slow or not on the public web. */
  Rpc.make("clipboardImages.read", {
    payload: { url: Schema.String },
    success: Schema.NullOr(Schema.String)
  })
) {}
