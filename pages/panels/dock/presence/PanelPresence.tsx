import { createContext, useContext, useState, type ReactNode } from "react"

const PanelPresenceContext = createContext(false)

export interface PanelPresenceProviderProps {
  readonly isPanelOpen: boolean
  readonly children?: ReactNode
}

/** Tells the panel below whether it is open. */
export function PanelPresenceProvider({ isPanelOpen, children }: PanelPresenceProviderProps) {
  return <PanelPresenceContext value={isPanelOpen}>{children}</PanelPresenceContext>
}

export function useIsPanelOpen(): boolean {
  return useContext(PanelPresenceContext)
}

/** Keeps what a panel shows while it leaves, though nobody asks for it any more. */
export function usePanelExitValue<Value>(
  value: Value,
  {
    isPanelPresent,
    isPanelRequested
  }: { readonly isPanelPresent: boolean; readonly isPanelRequested: boolean }
): Value | null {
  const [last, setLast] = useState<{ readonly value: Value } | null>(null)
  if (isPanelRequested && (!last || !Object.is(last.value, value))) setLast({ value })
  if (isPanelRequested) return value
  return isPanelPresent ? (last?.value ?? null) : null
}
