import { createContext, useState, type ReactNode } from "react"
import { createOpenUiStateStore, type OpenUiStateStore } from "./createOpenUiStateStore.ts"

export const OpenUiStateContext = createContext<OpenUiStateStore | null>(null)

interface OpenUiStateProviderProps {
  /** For who reads it from outside of React. */
  readonly store?: OpenUiStateStore
  readonly children?: ReactNode
}

/** What is entered in the interfaces inside is kept as long as this is there. */
export function OpenUiStateProvider({ store, children }: OpenUiStateProviderProps) {
  const [own] = useState(() => store ?? createOpenUiStateStore())
  return <OpenUiStateContext value={own}>{children}</OpenUiStateContext>
}
