/** Ids that the page makes for what the service does not know yet. The same key gives the same id. */
const OPTIMISTIC = "optimistic-"
const PROJECTED = "projected-"

export const getOptimisticMessageId = (idempotencyKey: string): string =>
  `${OPTIMISTIC}message-${idempotencyKey}`

export const getOptimisticSessionId = (idempotencyKey: string): string =>
  `${OPTIMISTIC}${idempotencyKey}`
export const isOptimisticSessionId = (sessionId: string): boolean =>
  sessionId.startsWith(OPTIMISTIC)

/** Of a message that a turn will have, such as the answer that is awaited. */
export const makeProjectedMessageId = ({
  role,
  turn
}: {
  readonly role: string
  readonly turn: number
}): string => `${PROJECTED}${role}-${turn}`
export const isProjectedMessageId = (id: string): boolean => id.startsWith(PROJECTED)

export const createAssistantMessageIdempotencyKey = (sessionId: string, turn: number): string =>
  `${sessionId}:assistant:${turn}`

export const isOptimisticMessage = ({ id }: { readonly id: string }): boolean =>
  id.startsWith(OPTIMISTIC)

export const isPersistedHistoricalMessage = (message: { readonly id: string }): boolean =>
  !isOptimisticMessage(message) && !isProjectedMessageId(message.id)
