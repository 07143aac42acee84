export const agentEvents = {
  /** `agent_id`, and as `sharing_scope` "user" or "organization". */
  SHARED_AGENT: "agent.shared"
} as const
