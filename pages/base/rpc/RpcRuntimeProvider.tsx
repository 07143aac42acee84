/*
 * Hands the page's RPC runtime down through a React context, from the provider to the hook that
 * reads it.
 */
import { createContext, use, type ReactNode } from "react"
import type { RpcRuntime, RuntimeOf } from "#shared/desktop/rpc/index.ts"

const RuntimeContext = createContext<RuntimeOf<{}, {}> | null>(null)

export interface RpcRuntimeProviderProps {
  readonly runtime: RuntimeOf<{}, {}>
  readonly children: ReactNode
}

export function RpcRuntimeProvider({ runtime, children }: RpcRuntimeProviderProps) {
  return <RuntimeContext value={runtime}>{children}</RuntimeContext>
}

/** The page's runtime; `Group` names the procedures that the caller uses of it. */
export function useRpcRuntime<Group>(): RpcRuntime<Group> {
  const runtime = use(RuntimeContext)
  if (!runtime) throw new Error("useRpcRuntime must be used within an RpcRuntimeProvider")
  // `Group` is the caller's word: it exists in the types alone, and nothing compares it with the
  // runtime's procedures.
  return runtime
}
