/** What the chat service says of a refusal, and of an answer that failed on its way. */
export const ChatErrorCodes = {
  /** The chat has gone on elsewhere: the request speaks of messages that are no longer its newest. */
  CHAT_CHANGED: 3101,
  CHAT_STREAM_INTERRUPTED: 3102,
  MODEL_AT_CAPACITY: 3201,
  MESSAGE_LIMIT: 3202,
  ATTACHMENT_BLOCKED: 3301
} as const

/** What the gateway in front of the service adds to its answers. */
export const gatewayHeaders = {
  requestId: "x-kong-request-id",
  /** There when the gateway has passed the request on. */
  upstreamLatency: "x-kong-upstream-latency",
  /** There when the gateway has answered by itself. */
  responseLatency: "x-kong-response-latency"
} as const
