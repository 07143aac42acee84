import type { AuthSnapshot } from "#shared/desktop/account/index.ts"
import type { AuthRpcs } from "#shared/desktop/account/rpc.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../base/rpc/index.ts"

/** Whether somebody is signed in, and how far signing in is. Suspends until that is known. */
export function useAuthSnapshot(): AuthSnapshot {
  return useSuspenseSubscription(useRpcRuntime<typeof AuthRpcs>(), "auth.snapshot")
}
