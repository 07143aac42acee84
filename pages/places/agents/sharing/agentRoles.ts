import type { AgentRole, GrantedAgentRole } from "#shared/service/agent.ts"
import type { ShareRelation } from "../../../parts/sharing/index.ts"

/** What the sharing dialog calls a role. */
export const RELATION_TO_ROLE = {
  reader: "viewer",
  editor: "editor"
} as const satisfies Record<ShareRelation, GrantedAgentRole>

const roleToRelation: Readonly<Record<AgentRole, ShareRelation | undefined>> = {
  viewer: "reader",
  editor: "editor",
  // Nobody is given it.
  owner: undefined
}

export const toRelation = (role: AgentRole): ShareRelation | undefined => roleToRelation[role]
