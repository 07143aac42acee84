import { createContext, useContext, type ReactNode } from "react"
import type { Principal, PrincipalKind } from "#shared/service/principals.ts"

/** What somebody may do with a thing that is shared. */
export type ShareRelation = "reader" | "editor"

export interface ShareSubject {
  readonly type: PrincipalKind
  readonly id: string
  /** Absent for one that cannot be changed. */
  readonly relation?: ShareRelation | undefined
}

/** Says that somebody may use a thing. */
export interface PrincipalShare {
  readonly subject: ShareSubject
  readonly relation?: ShareRelation | undefined
  readonly readOnly?: boolean | undefined
  readonly isOwner?: boolean | undefined
}

/** Somebody, or several, with whom a thing can be shared. */
export interface SharePrincipal extends Principal {
  readonly relation?: ShareRelation | undefined
  readonly readOnly?: boolean | undefined
  readonly isOwner?: boolean | undefined
}

/** How one thing is shared, and what changes that. It comes from the thing's own pages. */
export interface ShareData {
  /** Undefined while they are loading. */
  readonly principalShares: readonly PrincipalShare[] | undefined
  /** Given when they could not be loaded. */
  readonly reload?: (() => void) | undefined
  readonly currentUserUuid: string
  /** Who "everybody" is. The workspace when absent. */
  readonly everybody?: "workspace" | "organization" | undefined
  /** What everybody may do, or null when they may do nothing. */
  readonly workspaceRelation: ShareRelation | null
  readonly availableWorkspaceRelations: readonly ShareRelation[]
  readonly updateWorkspaceSharing: (relation: ShareRelation | null) => void
  /** What people and groups can be given. */
  readonly availableRelations: readonly ShareRelation[]
  readonly changeRelation: (
    subject: ShareSubject,
    oldRelation: ShareRelation | undefined,
    newRelation: ShareRelation
  ) => void
  /** Without it nobody can be taken off the list. */
  readonly removeShare?: ((subject: ShareSubject) => void) | undefined
  /**
   * Rejects when it did not work: what was chosen then stays. So it does after an "AbortError", of which
   * nothing is said.
   */
  readonly addPrincipals: (
    principals: readonly SharePrincipal[],
    relation: ShareRelation
  ) => Promise<void>
  /** Initials and signs when absent. */
  readonly renderAvatar?: ((props: { readonly principal: Principal }) => ReactNode) | undefined
}

const ShareDataContext = createContext<ShareData | null>(null)

export const ShareDataProvider = ShareDataContext.Provider

export function useShareData(): ShareData {
  const data = useContext(ShareDataContext)
  if (!data) throw new Error("What shares a thing must be used within a ShareDataProvider")
  return data
}
