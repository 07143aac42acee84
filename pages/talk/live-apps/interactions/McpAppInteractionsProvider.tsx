/*
 * Shares one interactions registry through React context and gives a component the part of it that
 * belongs to its conversation.
 */
import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import {
  McpAppInteractionsRegistry,
  type McpAppContextInteractions
} from "./McpAppInteractionsRegistry.ts"

const RegistryContext = createContext<McpAppInteractionsRegistry | null>(null)

export interface McpAppInteractionsProviderProps {
  readonly children: ReactNode
  /** One that others read as well. */
  readonly registry?: McpAppInteractionsRegistry
}

export function McpAppInteractionsProvider({
  children,
  registry
}: McpAppInteractionsProviderProps) {
  // Made on the first render and kept, so a `registry` passed later is ignored and nothing that
  // waits gets lost.
  const [own] = useState(() => registry ?? new McpAppInteractionsRegistry())
  return <RegistryContext value={own}>{children}</RegistryContext>
}

/** Absent where nothing would take along what apps tell. */
export function useMcpAppInteractions({
  surface,
  contextId
}: {
  readonly surface: string | undefined
  readonly contextId: string | null | undefined
}): McpAppContextInteractions | undefined {
  const registry = useContext(RegistryContext)
  // `of` builds a new object on each call. Memoizing keeps it stable for effects and callbacks
  // that depend on it.
  return useMemo(
    () => (registry && surface && contextId ? registry.of({ surface, contextId }) : undefined),
    [registry, surface, contextId]
  )
}
