import { createContext, useContext, type ReactNode } from "react"

/** Where a copied session has left its origin. */
export interface ForkBoundary {
  readonly sourceSessionId: string
  /** The last answer that both have. */
  readonly entryId: string
}

export type ForkBoundaries = ReadonlyMap<string, ForkBoundary>

const ForkBoundariesContext = createContext<ForkBoundaries>(new Map())

export interface SessionForkBoundaryProviderProps {
  /** By the id of the copy. */
  readonly boundaries: ForkBoundaries
  readonly children: ReactNode
}

export const SessionForkBoundaryProvider = ({
  boundaries,
  children
}: SessionForkBoundaryProviderProps) => (
  <ForkBoundariesContext value={boundaries}>{children}</ForkBoundariesContext>
)

export const useSessionForkBoundary = (sessionId: string): ForkBoundary | null =>
  useContext(ForkBoundariesContext).get(sessionId) ?? null
