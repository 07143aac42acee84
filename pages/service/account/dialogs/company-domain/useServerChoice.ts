import type { ServerChoiceView, ServerRpcs } from "#shared/desktop/server/rpc.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../../base/rpc/index.ts"

/** The server that the app is on, and whether its user may choose another one. */
export function useServerChoice(): ServerChoiceView {
  return useSuspenseSubscription(useRpcRuntime<typeof ServerRpcs>(), "server.choice")
}
