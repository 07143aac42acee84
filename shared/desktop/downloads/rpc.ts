import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const DownloadNotice = Schema.Struct({
  id: Schema.String,
  /** As the file is called in the folder, or will be. */
  name: Schema.String,
  /**
   * "saving" is told only of those that take a while. One is "refused" when a website has begun it by
   * itself.
   */
  status: Schema.Literals(["saving", "saved", "failed", "refused"])
})
export type DownloadNotice = typeof DownloadNotice.Type

/** Files that the user saves from a page. */
export class DownloadRpcs extends RpcGroup.make(
  Rpc.make("downloads.notices", { success: DownloadNotice, stream: true })
) {}
