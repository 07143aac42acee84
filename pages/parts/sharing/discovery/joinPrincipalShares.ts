import type { PrincipalShare, SharePrincipal, ShareRelation, ShareSubject } from "./ShareData.ts"

export interface ShareRow {
  readonly subject: ShareSubject
  readonly principal: SharePrincipal
  readonly relation: ShareRelation | undefined
  readonly isReadOnly: boolean
  readonly isOwner: boolean
}

/** Joins each share with whom it is for. Those of whom nothing is known yet are left out. */
export function joinPrincipalShares(
  shares: readonly PrincipalShare[],
  principals: readonly (SharePrincipal | undefined)[],
  currentUserUuid: string
): ShareRow[] {
  return shares.flatMap((share, index) => {
    const principal = principals[index]
    if (!principal) return []
    const { subject, relation, readOnly, isOwner } = share
    return {
      subject,
      principal,
      relation: relation ?? principal.relation,
      // Nobody takes away their own access by mistake.
      isReadOnly: readOnly ?? principal.readOnly ?? subject.id === currentUserUuid,
      isOwner: isOwner ?? principal.isOwner ?? false
    }
  })
}
