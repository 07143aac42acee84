/*
 * Hands a yes or no about the desktop app down the React tree; a component with no provider above
 * it reads false.
 */
import { createContext, type ReactNode } from "react"

/** Whether the page runs in the desktop app. */
export const DesktopEnvironmentContext = createContext(false)

export interface SivoDesktopEnvironmentProviderProps {
  readonly isDesktop: boolean
  readonly children: ReactNode
}

export function SivoDesktopEnvironmentProvider({
  isDesktop,
  children
}: SivoDesktopEnvironmentProviderProps) {
  return <DesktopEnvironmentContext value={isDesktop}>{children}</DesktopEnvironmentContext>
}
