/*
 * Answers requests about the agents that one account can reach. A store built for that account
 * finds and changes them, and each result is reduced before it leaves: members are split off, and
 * the caller's role is added. Only the request for a single agent adds the list of members, and
 * only for roles above viewer. The clock is passed in, so the caller decides what time a change
 * bears.
 */
import { randomUUID } from "node:crypto"
import type {
  Agent,
  AgentHandlers,
  AgentMembers,
  AgentUpdate,
  AgentWithMembers
} from "#shared/service/agent.ts"
import { AgentStore, share, type KnownAgent, type StoredAgent } from "../agents/AgentStore.ts"
import { agentTemplates, emptyAgent } from "../agents/firstAgents.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { groups } from "../people/groups.ts"

export function agent(account: Account, now: () => number): AgentHandlers {
  const agents = new AgentStore(account)
  return {
    list: () => agents.all().map(toAgent),
    get: (id) => toAgentWithMembers(agents.find(id)),
    templates: () => [...agentTemplates],
    create({ templateId, avatar }) {
      // The template's own id is dropped, or it would travel along with the content. Without a
      // templateId the placeholder object leaves an empty template, and emptyAgent supplies
      // everything.
      const { id: _, ...template } = templateId
        ? findOne(agentTemplates, ({ id }) => id === templateId)
        : { id: null }
      // Later spreads win: the template fills over the empty agent, and a chosen avatar replaces
      // the template's. A missing avatar spreads nothing and leaves the earlier one.
      const content = { ...emptyAgent, ...template, ...(avatar && { avatar }) }
      return toAgent(agents.add({ ...content, id: randomUUID(), updatedAt: new Date(now()) }))
    },
    // Works on the agent that the store hands in, not on one read earlier. Sharing is applied
    // first, then the plain fields, and the time last, so that no field of the request can set it.
    update: ({ id, sharingUpdates = [], ...change }) =>
      toAgent(
        agents.change(id, (agent) => ({
          ...share(agent, sharingUpdates),
          ...omitAbsent(change),
          updatedAt: new Date(now())
        }))
      ),
    delete: (id) => agents.delete(id)
  }
}

/** What is not there changes nothing. */
const omitAbsent = (change: Omit<AgentUpdate, "id" | "sharingUpdates">): Partial<StoredAgent> =>
  Object.fromEntries(Object.entries(change).filter(([, value]) => value !== undefined))

/** What anybody may know who talks to it. */
function toAgent({ agent, role }: KnownAgent): Agent {
  // Takes out who owns the agent and who has a grant. A new private field of StoredAgent must be
  // named here too, or the rest pattern passes it on.
  const { ownerId: _, users: _users, groups: _groups, ...shown } = agent
  return { ...shown, role }
}

/**
 * For a viewer the key memberAccess is absent, not empty.
 */
const toAgentWithMembers = (known: KnownAgent): AgentWithMembers => ({
  ...toAgent(known),
  ...(known.role !== "viewer" && { memberAccess: listMembers(known.agent) })
})

/**
 * The owner is not looked up among the grants but added from ownerId, after any user granted the
 * role of owner. Groups have no such addition.
 */
function listMembers({ ownerId, users, groups }: StoredAgent) {
  const collaborators = toMembers(users)
  collaborators.owner.push({ id: ownerId })
  return { collaborators, groupCollaborators: toMembers(groups) }
}

/**
 * Turns a record of grants into one list per role: { a: "editor", b: "viewer" } gives a under
 * editor, b under viewer, and an empty owner list. The flag for service accounts is set only where
 * it is true.
 */
function toMembers(grants: StoredAgent["users"]): AgentMembers {
  const members: AgentMembers = { owner: [], editor: [], viewer: [] }
  for (const [id, role] of Object.entries(grants)) {
    const isServiceAccount = programs.has(id)
    members[role].push({ id, ...(isServiceAccount && { isServiceAccount }) })
  }
  return members
}

/**
 * Built once when the module loads. It holds ids of groups, but toMembers asks it for users'
 * grants as well.
 */
const programs = new Set(
  groups.filter(({ kind }) => kind === "service_account").map(({ id }) => id)
)
