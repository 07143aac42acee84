/*
 * Translates between an agent's roles and the relations the sharing dialog works with. Members
 * become shares on the way in; the dialog's calls become sharing updates on the way out, sent by
 * `useShareAgent`. Nothing is stored here, so the dialog follows the agent that is passed in.
 */
import type { AgentMembers, AgentSharingUpdate, AgentWithMembers } from "#shared/service/agent.ts"
import type {
  PrincipalShare,
  ShareData,
  ShareRelation,
  ShareSubject
} from "../../../parts/sharing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { RELATION_TO_ROLE, toRelation } from "./agentRoles.ts"
import { useShareAgent } from "./useShareAgent.ts"

/**
 * Kept outside the hook, so the dialog gets the same array on each render.
 */
const relations: readonly ShareRelation[] = ["reader", "editor"]

/** Lets the sharing dialog share an agent. */
export function useAgentShareData({ id, orgSharing, memberAccess }: AgentWithMembers): ShareData {
  const { user } = useAuthenticatedSession().session
  const { share, tryToShare } = useShareAgent(id)
  return {
    principalShares: memberAccess && [
      ...toShares(memberAccess.collaborators, "user"),
      ...toShares(memberAccess.groupCollaborators, "group")
    ],
    currentUserUuid: user.id,
    everybody: "organization",
    workspaceRelation: (orgSharing && toRelation(orgSharing)) ?? null,
    availableWorkspaceRelations: relations,
    // A null relation is passed on as null, which ends the organization's access.
    updateWorkspaceSharing: (relation) =>
      tryToShare({ orgSharing: relation && RELATION_TO_ROLE[relation] }),
    availableRelations: relations,
    changeRelation: (subject, _oldRelation, newRelation) =>
      tryToShare({ sharingUpdates: [toUpdate(subject, newRelation)] }),
    removeShare: (subject) => tryToShare({ sharingUpdates: [toUpdate(subject, null)] }),
    // Returns the promise of `share`, unlike its neighbours, so the caller learns of a refusal.
    // All the principals go in one update and succeed or fail together.
    addPrincipals: (principals, relation) =>
      share({
        sharingUpdates: principals.map(({ id, kind: type }) => toUpdate({ id, type }, relation))
      })
  }
}

/**
 * A service account is sent as a user; only groups have a type of their own here.
 */
const toUpdate = (
  { type, id }: ShareSubject,
  relation: ShareRelation | null
): AgentSharingUpdate => ({
  principalType: type === "group" ? "group" : "user",
  principalId: id,
  role: relation && RELATION_TO_ROLE[relation]
})

/** The owner first. Nobody else changes places with a new role. */
function toShares(members: AgentMembers, kind: "user" | "group"): readonly PrincipalShare[] {
  const owners = members.owner.map(({ id }): PrincipalShare => ({
    subject: { type: kind, id },
    isOwner: true,
    readOnly: true
  }))
  const others = (["editor", "viewer"] as const).flatMap((role) =>
    members[role].map(({ id, isServiceAccount }): PrincipalShare => {
      const relation = toRelation(role)
      return {
        subject: { type: isServiceAccount ? "service_account" : kind, id, relation },
        relation
      }
    })
  )
  // Sorted by id because the members come grouped by role. When idris turns from viewer to editor,
  // he still stands after ada.
  return [...owners, ...others.toSorted((a, b) => (a.subject.id < b.subject.id ? -1 : 1))]
}
