/*
 * Plays the agent service for tests, with a list that lives as long as one call of answerAgents.
 * Creating and updating replace that list, so later reads see the change. Each change first passes
 * through onChange, which can delay or refuse it.
 */
import type { AgentTemplate, AgentUpdate, AgentWithMembers } from "#shared/service/agent.ts"
import type { Principal } from "#shared/service/principals.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { shareAgent } from "../sharing/shareAgent.ts"
import { anAgent } from "./anAgent.ts"

const people: readonly Principal[] = [
  { id: "idris", kind: "user", name: "Idris Okafor" },
  { id: "ada", kind: "user", name: `Ada ${"Donaudampfschifffahrt".repeat(4)}` },
  { id: "crew", kind: "group", name: "Harbour crew" }
]

interface AgentsService {
  readonly agents: readonly AgentWithMembers[]
  readonly templates?: readonly AgentTemplate[]
  /** Before each change. What it rejects is refused. */
  readonly onChange?: (change: AgentUpdate | "create") => Promise<void> | void
}

/** A service with agents. Gives the calls, in their order. */
export function answerAgents({
  agents: first,
  templates = [],
  onChange = () => {}
}: AgentsService): readonly string[] {
  let agents = first
  // Expects an id that is in the list; the assertion does not check it.
  const find = (id: string) => agents.find((agent) => agent.id === id)!
  return answerService({
    "user.session": () => aSession(),
    "principals.search": ({ query }: { query: string }) =>
      people.filter(({ name }) => name.toLowerCase().includes(query.toLowerCase())),
    "principals.get": ({ id, kind }: Principal) =>
      people.find((principal) => principal.id === id) ?? { id, kind, name: "Nora Lindqvist" },
    "agent.templates": () => templates,
    "agent.list": () => agents,
    "agent.get": ({ id }: { id: string }) => find(id),
    "agent.create": async () => {
      // Awaited before the list is touched, so a rejection leaves the agents as they were.
      await onChange("create")
      // The id counts the agents there are: with an empty list it is "new 0", then "new 1".
      const created = anAgent({ id: `new ${agents.length}`, name: "" })
      agents = [created, ...agents]
      return created
    },
    "agent.update": async ({ id, ...change }: AgentUpdate) => {
      await onChange({ id, ...change })
      const changed = shareAgent(find(id), { id, ...change })
      // A new array with the changed agent in its old place. The given array is not altered.
      agents = agents.map((agent) => (agent.id === id ? changed : agent))
      return changed
    }
  })
}
