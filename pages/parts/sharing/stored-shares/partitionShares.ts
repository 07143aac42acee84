import type { PrimitiveRelation, Share } from "#shared/service/shares.ts"
import type { PrincipalShare, ShareRelation } from "../discovery/ShareData.ts"

/** By the service's names, those of the pages. */
export const PRIMITIVE_RELATION_TO_SHARE: Readonly<Record<string, ShareRelation>> = {
  viewer: "reader",
  editor: "editor"
} satisfies Record<PrimitiveRelation, ShareRelation>

export const SHARE_TO_PRIMITIVE: Readonly<Record<ShareRelation, PrimitiveRelation>> = {
  reader: "viewer",
  editor: "editor"
}

export interface PartitionedShares {
  readonly principals: readonly PrincipalShare[]
  /** The strongest that the workspace has been given. */
  readonly workspaceRelation: ShareRelation | null
}

/** Tells what people and groups have been given from what everybody in the workspace has. */
export function partitionShares(shares: readonly Share[]): PartitionedShares {
  const principals: PrincipalShare[] = []
  let workspaceRelation: ShareRelation | null = null
  for (const { subject, relation: stored } of shares) {
    const relation = PRIMITIVE_RELATION_TO_SHARE[stored] ?? "reader"
    if ("workspace" in subject) {
      if (workspaceRelation !== "editor") workspaceRelation = relation
    } else {
      const who =
        "groupId" in subject
          ? { type: "group" as const, id: subject.groupId }
          : { type: "user" as const, id: subject.userId }
      principals.push({ subject: { ...who, relation }, relation })
    }
  }
  return { principals, workspaceRelation }
}
