/** An agent that code sessions can run under. */
export interface CatalogAgent {
  /** No two have the same. */
  readonly agent_name: string
  readonly is_active: boolean
  readonly description?: string | null | undefined
  /** It asks for something before it begins, which the catalogue cannot give it. */
  readonly requires_input?: boolean | undefined
}

/** Whether an agent writes programs, as those do that the service brings along. */
export const isCodeAgent = (agentName: string): boolean => /^code(?:-|$)/.test(agentName)
