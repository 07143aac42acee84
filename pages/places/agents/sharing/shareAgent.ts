/*
 * Works out an agent's new sharing without asking the service, as a new object that leaves the
 * given one untouched. Users and groups are handled apart, by the same steps. An `orgSharing` left
 * out keeps the present value, while null takes it away.
 */
import type {
  AgentMembers,
  AgentRole,
  AgentSharingUpdate,
  AgentUpdate,
  AgentWithMembers
} from "#shared/service/agent.ts"

export type AgentSharingChange = Pick<AgentUpdate, "id" | "sharingUpdates" | "orgSharing">

/** The agent as it is once the service has made the change. */
export function shareAgent(
  agent: AgentWithMembers,
  { orgSharing = agent.orgSharing, sharingUpdates = [] }: AgentSharingChange
): AgentWithMembers {
  const { memberAccess } = agent
  if (!memberAccess) return { ...agent, orgSharing }
  const updatesOf = (type: AgentSharingUpdate["principalType"]) =>
    sharingUpdates.filter(({ principalType }) => principalType === type)
  return {
    ...agent,
    orgSharing,
    memberAccess: {
      collaborators: moveMembers(memberAccess.collaborators, updatesOf("user")),
      groupCollaborators: moveMembers(memberAccess.groupCollaborators, updatesOf("group"))
    }
  }
}

/** Each stands in the list of the role that an update gives, and in no other. Owners stay. */
function moveMembers(members: AgentMembers, updates: readonly AgentSharingUpdate[]): AgentMembers {
  // With several updates for one id, the last one counts.
  const roles = new Map(updates.map(({ principalId, role }) => [principalId, role]))
  // Lets a member who changes lists keep the other fields of the entry, not just the id.
  const known = new Map([...members.editor, ...members.viewer].map((member) => [member.id, member]))
  const listFor = (role: AgentRole): AgentMembers[AgentRole] => {
    // If idris goes from viewer to editor, he is dropped from the viewers here and appended to the
    // editors below. A null role matches neither list, which removes him.
    const kept = members[role].filter(({ id }) => !roles.has(id) || roles.get(id) === role)
    const keptIds = new Set(kept.map(({ id }) => id))
    const added = [...roles].flatMap(([id, given]) =>
      given === role && !keptIds.has(id) ? [known.get(id) ?? { id }] : []
    )
    return [...kept, ...added]
  }
  return { owner: members.owner, editor: listFor("editor"), viewer: listFor("viewer") }
}
