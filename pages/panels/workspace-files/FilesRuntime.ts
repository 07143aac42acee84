import type { filesModule } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"

/** Asks the files of one session. */
export type FilesRuntime = RpcRuntime<(typeof filesModule)["rpc"]>
