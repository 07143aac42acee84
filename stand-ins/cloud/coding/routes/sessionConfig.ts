/*
 * Offers what a session can be set to, and stores its choice of model, effort and approval policy.
 * Models, policies and agents are fixed lists shared by all sessions, so a session's own effort is
 * laid over a copy when its catalogue is read. Both setters go through `turns.findToChange` before
 * they write, and answer with the same view as the matching list.
 */
import { TRPCError } from "@trpc/server"
import type { ModelCatalogue } from "#shared/service/code/projects.ts"
import { SkillStore } from "../../skills/SkillStore.ts"
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { refusal } from "../refuse.ts"

type SessionConfig = Pick<
  Handlers<"sessionConfig">,
  | "listModels"
  | "setModel"
  | "listApprovalPolicies"
  | "setApprovalPolicy"
  | "listSkills"
  | "getAgentByName"
  | "listAgents"
>

/**
 * `currentReasoningEffort` is also what `setModel` falls back on when a session's effort doesn't
 * fit the model. "quick" has no efforts to choose from, and so no current one.
 */
const models: ModelCatalogue["models"] = [
  {
    id: "steady",
    label: "Steady",
    reasoningEfforts: ["low", "medium", "high"],
    currentReasoningEffort: "medium"
  },
  {
    id: "thorough",
    label: "Thorough",
    reasoningEfforts: ["medium", "high", "max"],
    currentReasoningEffort: "high"
  },
  { id: "quick", label: "Quick", reasoningEfforts: [] }
]
const approvalPolicies = ["ask", "auto", "full"]

const agents = [
  {
    agent_name: "reviewer",
    is_active: true,
    description: "Reads a change as a careful colleague would, and names what it would ask."
  },
  {
    agent_name: "translator",
    is_active: true,
    description: "Keeps all texts of a program in step, in the languages that it speaks.",
    requires_input: true
  },
  {
    agent_name: "night-tester",
    is_active: false,
    description: "Ran the slow tests at night. The build does that now."
  }
]

/** The one that is named, or the usual one. */
export function findModel(id = "steady"): ModelCatalogue["models"][number] {
  const model = models.find((model) => model.id === id)
  if (model) return model
  throw new TRPCError({ code: "BAD_REQUEST", message: `There is no model ${id}.` })
}

export function sessionConfig({ account, sessions, turns }: Coding): SessionConfig {
  const catalogueOf = (sessionId: string | undefined): ModelCatalogue => {
    if (sessionId === undefined) return { activeModelId: "steady", configWarnings: [], models }
    const { modelId, reasoningEffort } = sessions.find(sessionId)
    const index = models.findIndex(({ id }) => id === modelId)
    // This needs the stored id to be in the list, as ids from `findModel` are. Another would give
    // the index -1 and no model.
    const model = models[index]!
    // `with` makes a new array, so the shared list keeps its own efforts. A model without efforts
    // is shown as it is, though the session still stores one.
    const chosen = { ...model, currentReasoningEffort: reasoningEffort }
    return {
      activeModelId: modelId,
      configWarnings: [],
      models: model.reasoningEfforts.length > 0 ? models.with(index, chosen) : models
    }
  }
  const policiesOf = (sessionId: string | undefined) => ({
    activeApprovalPolicy:
      sessionId === undefined ? "auto" : sessions.find(sessionId).approvalPolicy,
    approvalPolicies
  })
  return {
    listModels: ({ sessionId }) => catalogueOf(sessionId),
    setModel({ sessionId, modelId, reasoningEffort }) {
      const session = turns.findToChange(sessionId)
      // The model can't change in the middle of a turn. `setApprovalPolicy` makes no such check of
      // its own.
      if (turns.stateOf(sessionId).activeTurn) {
        const details = { configChangeReason: "session_running" }
        throw refusal("CONFLICT", "config_change_refused", "The agent is at work.", details)
      }
      const model = findModel(modelId ?? session.modelId)
      // A request may name the model, the effort or both; what it leaves out stays as it was if it
      // fits. From "thorough" with "max" to "steady" the effort becomes "medium", and from
      // "steady" with "low" to "thorough" it becomes "high". With "quick" no effort is known, so
      // the last fallback stores "medium".
      const wanted = reasoningEffort ?? session.reasoningEffort
      const isKnown = model.reasoningEfforts.includes(wanted)
      sessions.change(sessionId, {
        modelId: model.id,
        reasoningEffort: isKnown ? wanted : (model.currentReasoningEffort ?? "medium")
      })
      return catalogueOf(sessionId)
    },
    listApprovalPolicies: ({ sessionId }) => policiesOf(sessionId),
    setApprovalPolicy({ sessionId, approvalPolicy }) {
      turns.findToChange(sessionId)
      if (!approvalPolicies.includes(approvalPolicy)) {
        throw new TRPCError({ code: "BAD_REQUEST", message: `Nobody knows "${approvalPolicy}".` })
      }
      sessions.change(sessionId, { approvalPolicy })
      return policiesOf(sessionId)
    },
    listSkills: () => ({
      skills: new SkillStore(account).all().map(({ skillId, title, description }) => ({
        name: title,
        description,
        source: "registry",
        registrySkillId: skillId
      }))
    }),
    getAgentByName({ agentName }) {
      const agent = agents.find(({ agent_name: name }) => name === agentName)
      // An unknown name gives an empty object, not an error. Agents that aren't active are found
      // as well.
      return { ...(agent && { agent }) }
    },
    listAgents: () => ({ agents })
  }
}
