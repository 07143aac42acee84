import { createContext, useMemo, type ReactNode } from "react"

export interface SessionState {
  readonly isAuthenticated: boolean
  /** Settles when the person is signed out. */
  readonly logout: () => Promise<void>
}

export const SessionContext = createContext<SessionState | null>(null)

export interface SessionProviderProps extends SessionState {
  readonly children: ReactNode
}

export function SessionProvider({ children, isAuthenticated, logout }: SessionProviderProps) {
  const state = useMemo(() => ({ isAuthenticated, logout }), [isAuthenticated, logout])
  return <SessionContext value={state}>{children}</SessionContext>
}
