import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type {
  AppProvidedToolCall,
  AppProvidedToolCallbackRequest,
  AppProvidedToolsRpcs
} from "#shared/records/app-provided-tools/rpc.ts"
import { valueOf } from "./valueOf.ts"

/** Tools that the desktop lends to the assistant of a chat. */
export function appProvidedToolsApi(ipc: RpcRuntime<typeof AppProvidedToolsRpcs>) {
  return {
    getAppProvidedToolsCatalog: () => valueOf(ipc.command("appProvidedTools.catalog")),
    /** Rejects with what the model is to read. */
    executeAppProvidedToolCallback: async (request: AppProvidedToolCallbackRequest) => {
      const result = await ipc.command("appProvidedTools.executeCallback", request)
      if (!result.ok) throw result.error
      return result.value
    },
    allowAppProvidedToolCall: (call: AppProvidedToolCall) =>
      valueOf(ipc.command("appProvidedTools.allowCall", call))
  }
}
