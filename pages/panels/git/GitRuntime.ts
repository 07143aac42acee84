import type { gitModule } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"

/** Asks git about the folder of one session. */
export type GitRuntime = RpcRuntime<(typeof gitModule)["rpc"]>
