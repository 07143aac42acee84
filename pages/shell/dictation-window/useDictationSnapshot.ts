/*
 * Subscribes to the dictation snapshot through the runtime from context, which the window's start
 * supplies with RpcRuntimeProvider.
 */
import type { DictationSnapshot } from "#shared/desktop/dictation/index.ts"
import type { DictationRpcs } from "#shared/desktop/dictation/rpc.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../base/rpc/index.ts"

export const useDictationSnapshot = (): DictationSnapshot =>
  useSuspenseSubscription(useRpcRuntime<typeof DictationRpcs>(), "dictation.snapshot")
