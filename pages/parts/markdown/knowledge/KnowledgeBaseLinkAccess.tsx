/*
 * Carries one yes or no through a React context, where the nearest provider above a reader
 * decides.
 */
import { createContext, useContext, type ReactNode } from "react"

/**
 * Without a provider links may be opened, so only places that forbid it need one.
 */
const KnowledgeBaseLinkAccessContext = createContext(true)

interface KnowledgeBaseLinkAccessProviderProps {
  readonly canOpen: boolean
  readonly children: ReactNode
}

/** Says whether the links to knowledge documents below may be opened. */
export function KnowledgeBaseLinkAccessProvider({
  canOpen,
  children
}: KnowledgeBaseLinkAccessProviderProps) {
  return <KnowledgeBaseLinkAccessContext value={canOpen}>{children}</KnowledgeBaseLinkAccessContext>
}

export const useCanOpenKnowledgeLinks = (): boolean => useContext(KnowledgeBaseLinkAccessContext)
