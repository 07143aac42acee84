import type { QuorvelAppRpcs, QuorvelAppWebMcpCall } from "#shared/desktop/quorvel-apps/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { valueOf } from "./valueOf.ts"

/** The tools that open apps offer with WebMCP. */
export function quorvelAppViewsApi(ipc: RpcRuntime<typeof QuorvelAppRpcs>) {
  return {
    getQuorvelAppWebMcpTools: () => valueOf(ipc.command("quorvelApps.webMcpTools")),
    /** Gives the tool's output as JSON, and rejects with an error named as WebMCP names it. */
    executeQuorvelAppWebMcpTool: async (call: QuorvelAppWebMcpCall) => {
      const result = await ipc.command("quorvelApps.executeWebMcpTool", call)
      if (!result.ok) throw result.error
      return result.value
    }
  }
}
