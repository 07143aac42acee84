import type { AuthSnapshot } from "#shared/account/index.ts"
import type { AuthRpcs } from "#shared/account/rpc.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../rpc/index.ts"

/** Whether somebody is signed in, and how far signing in is. Suspends until that is known. */
export function useAuthSnapshot(): AuthSnapshot {
  return useSuspenseSubscription(useRpcRuntime<typeof AuthRpcs>(), "auth.snapshot")
}
