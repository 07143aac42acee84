/*
 * Hands the sign-in state and the way to sign out down to the session hooks through a context.
 */
import { createContext, useMemo, type ReactNode } from "react"
import type { SignOut } from "../commands/useSignOut.ts"

export interface SessionState {
  readonly isAuthenticated: boolean
  readonly logout: SignOut
}

/**
 * Null marks a missing provider, on which useSessionQuery throws.
 */
export const SessionContext = createContext<SessionState | null>(null)

export interface SessionProviderProps extends SessionState {
  readonly children: ReactNode
}

export function SessionProvider({ children, isAuthenticated, logout }: SessionProviderProps) {
  // Keeps one object until either value changes, so readers don't render again needlessly.
  const state = useMemo(() => ({ isAuthenticated, logout }), [isAuthenticated, logout])
  return <SessionContext value={state}>{children}</SessionContext>
}
