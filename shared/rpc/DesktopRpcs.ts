import { RpcGroup } from "effect/rpc"
import { ShortcutRpcs } from "../keybindings/rpc.ts"
import { NavigationRpcs } from "../navigation/rpc.ts"
import { QuerySyncRpcs } from "../query-sync/rpc.ts"

/** All that pages can ask the main process for. Every group joins here. */
export const DesktopRpcs = RpcGroup.make().merge(NavigationRpcs, QuerySyncRpcs, ShortcutRpcs)
