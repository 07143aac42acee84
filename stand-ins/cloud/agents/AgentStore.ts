import { TRPCError } from "@trpc/server"
import type {
  AgentContent,
  AgentRole,
  AgentSharingUpdate,
  GrantedAgentRole
} from "#shared/service/agent.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { groups } from "../people/groups.ts"
import { firstAgentsOf } from "./firstAgents.ts"

/** By somebody's id, what that person or group may do. */
type Grants = Readonly<Record<string, GrantedAgentRole>>

export interface StoredAgent extends AgentContent {
  readonly id: string
  readonly ownerId: string
  readonly updatedAt: Date
  readonly orgSharing: GrantedAgentRole | null
  readonly users: Grants
  readonly groups: Grants
}

/** One that somebody may talk to. */
export interface KnownAgent {
  readonly agent: StoredAgent
  readonly role: AgentRole
}

/** The agents of the open organization, as far as one person may know them. */
export class AgentStore {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  /** The newest first. */
  all(): readonly KnownAgent[] {
    return this.#read().flatMap((agent) => {
      const role = this.#roleIn(agent)
      return role ? [{ agent, role }] : []
    })
  }

  find(id: string): KnownAgent {
    return findOne(this.all(), ({ agent }) => agent.id === id)
  }

  add(agent: Omit<StoredAgent, "ownerId" | "orgSharing" | "users" | "groups">): KnownAgent {
    const ownerId = this.#account.person.id
    const added = { ...agent, ownerId, orgSharing: null, users: {}, groups: {} }
    this.#write((agents) => [added, ...agents])
    return { agent: added, role: "owner" }
  }

  change(id: string, change: (agent: StoredAgent) => StoredAgent): KnownAgent {
    const changed = change(this.#expect(id, ["owner", "editor"]))
    this.#write((agents) => agents.map((agent) => (agent.id === id ? changed : agent)))
    // Whoever has just left it still learns that this has worked.
    return { agent: changed, role: this.#roleIn(changed) ?? "viewer" }
  }

  delete(id: string): void {
    this.#expect(id, ["owner"])
    this.#write((agents) => agents.filter((agent) => agent.id !== id))
  }

  #expect(id: string, roles: readonly AgentRole[]): StoredAgent {
    const { agent, role } = this.find(id)
    if (!roles.includes(role)) throw new TRPCError({ code: "FORBIDDEN" })
    return agent
  }

  /** The most that any of the person's rights allows, or null for somebody who has none. */
  #roleIn(agent: StoredAgent): AgentRole | null {
    const { id } = this.#account.person
    if (agent.ownerId === id) return "owner"
    const granted = new Set([
      agent.orgSharing,
      agent.users[id],
      ...groups
        .filter(({ memberIds }) => memberIds.includes(id))
        .map((group) => agent.groups[group.id])
    ])
    if (granted.has("editor")) return "editor"
    return granted.has("viewer") ? "viewer" : null
  }

  #read(): readonly StoredAgent[] {
    const { ofOrganization, organization } = this.#account
    return ofOrganization.read("agents", firstAgentsOf(organization.id))
  }

  #write(change: (agents: readonly StoredAgent[]) => readonly StoredAgent[]): void {
    this.#account.ofOrganization.write("agents", change(this.#read()))
  }
}

/** The agent with other people in it. Its owner stays the owner. */
export function share(agent: StoredAgent, updates: readonly AgentSharingUpdate[]): StoredAgent {
  const grantTo = (type: AgentSharingUpdate["principalType"], grants: Grants): Grants => {
    const changed = new Map(Object.entries(grants))
    for (const { principalType, principalId, role } of updates) {
      if (principalType !== type || principalId === agent.ownerId) continue
      if (role) changed.set(principalId, role)
      else changed.delete(principalId)
    }
    return Object.fromEntries(changed)
  }
  return { ...agent, users: grantTo("user", agent.users), groups: grantTo("group", agent.groups) }
}
