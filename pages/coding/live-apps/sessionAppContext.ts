import type { MessageContext } from "#shared/service/code/content.ts"

/** What apps of a session tell the agent along with the next message. */
export interface SessionAppContext {
  /** For the message of this key. It waits on until the message has arrived. */
  readonly take: (sessionId: string, idempotencyKey: string) => MessageContext | undefined
  readonly acceptSubmission: (idempotencyKey: string) => void
}

/** Set by the first app that is shown: until then there is nothing to tell, and nothing to load. */
export const sessionAppContext: { current: SessionAppContext | null } = { current: null }
