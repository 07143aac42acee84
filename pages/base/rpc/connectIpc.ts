import type { RpcGroup } from "effect/rpc"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { connectIpcPort } from "./connectIpcPort.ts"
import { makeRpcRuntime } from "./makeRpcRuntime.ts"

/** The one runtime of a page, for as long as the page lives. */
export function connectIpc<Group extends RpcGroup.Any, Whole extends RpcGroup.Any = Group>(
  group: Group,
  loadWhole?: () => Promise<Whole>
): RpcRuntime<Whole> {
  return makeRpcRuntime(group, {
    loadWhole,
    connect: connectIpcPort,
    // oxlint-disable-next-line no-console -- a report would take the same way
    onDiagnostic: (diagnostic) => console.warn("Desktop IPC failure", { diagnostic })
  })
}
