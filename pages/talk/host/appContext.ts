import type { McpAppInteractionsFeature } from "#shared/records/mcp-apps/AppInteractions.ts"

/** Something of a chat's answers that its next message carries to the service. */
export interface Carried {
  readonly accept: () => void
  /** The message did not get through: the next one takes it. */
  readonly restore: () => void
}

/** What apps of a chat want its next message to carry. */
export interface TakenAppContext extends Carried {
  readonly features: McpAppInteractionsFeature[]
}

/** Set by the first app that is shown: until then there is nothing to take, and nothing to load. */
export const appContextSource: { take: ((chatId: string) => TakenAppContext) | null } = {
  take: null
}
