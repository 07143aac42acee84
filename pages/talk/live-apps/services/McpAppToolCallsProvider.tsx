import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import { ToolCallStore } from "./ToolCallStore.ts"

const ToolCallsContext = createContext<ToolCallStore | null>(null)

/** Of the scope that is shown: apps stand in messages and beside them. */
let latest = { scopeKey: "", store: new ToolCallStore() }

function findToolCallStore(scopeKey: string): ToolCallStore {
  if (latest.scopeKey !== scopeKey) latest = { scopeKey, store: new ToolCallStore() }
  return latest.store
}

/** Apps of one scope, such as a chat, share their tool calls. Nothing is shared across scopes. */
export function McpAppToolCallsProvider({
  children,
  scopeKey
}: {
  readonly children: ReactNode
  readonly scopeKey: string
}) {
  const store = useMemo(() => findToolCallStore(scopeKey), [scopeKey])
  return <ToolCallsContext value={store}>{children}</ToolCallsContext>
}

/** The same store for as long as it is mounted. */
export function SessionToolCallsProvider({ children }: { readonly children: ReactNode }) {
  const [store] = useState(() => new ToolCallStore())
  return <ToolCallsContext value={store}>{children}</ToolCallsContext>
}

export function useToolCallStore(): ToolCallStore {
  const store = useContext(ToolCallsContext)
  if (!store) throw new Error("Nothing around this app shares tool calls")
  return store
}
