/*
 * Runs `shareAgent` on one agent with single updates for a user, and compares who ends up in which
 * role. The group has to come out unchanged in all cases.
 */
import { expect, it } from "vitest"
import type { AgentWithMembers, GrantedAgentRole } from "#shared/service/agent.ts"
import { anAgent } from "../examples/anAgent.ts"
import { shareAgent } from "./shareAgent.ts"

const agent = anAgent({
  memberAccess: {
    collaborators: { owner: [{ id: "nora" }], editor: [{ id: "ada" }], viewer: [{ id: "idris" }] },
    groupCollaborators: { owner: [], editor: [], viewer: [{ id: "crew" }] }
  }
})

/**
 * Turns both member lists into strings such as "ada editor". Their order follows the role keys, so
 * that order is compared too.
 */
const list = ({ memberAccess }: AgentWithMembers) =>
  Object.values(memberAccess!).map((members) =>
    Object.entries(members).flatMap(([role, list]) => list.map(({ id }) => `${id} ${role}`))
  )

// In turn: the role already held, another role, removal, and somebody who was not a member.
it.each<[string, GrantedAgentRole | null, string[]]>([
  ["idris", "viewer", ["nora owner", "ada editor", "idris viewer"]],
  ["idris", "editor", ["nora owner", "ada editor", "idris editor"]],
  ["idris", null, ["nora owner", "ada editor"]],
  ["max", "viewer", ["nora owner", "ada editor", "idris viewer", "max viewer"]]
])("shows %s as %s", (principalId, role, people) => {
  const sharingUpdates = [{ principalType: "user" as const, principalId, role }]
  expect(list(shareAgent(agent, { id: agent.id, sharingUpdates }))).toEqual([
    people,
    ["crew viewer"]
  ])
})
