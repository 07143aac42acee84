import type { ChatMessage } from "#shared/records/chat/index.ts"
import { listToolCalls } from "../listToolCalls.ts"

/** What a chat loses when it goes on from an earlier message. */
export interface Rewound {
  /** Of all tool calls. */
  readonly callIds: readonly string[]
  /** The same as long as nothing of it changes. */
  readonly key: string
}

/** Null when the chat has no such message any more. */
export function readRewound(messages: readonly ChatMessage[], messageId: string): Rewound | null {
  const start = messages.findIndex(({ id }) => id === messageId)
  if (start === -1) return null
  const rewound = messages.slice(start)
  const callIds = listToolCalls(rewound).map(({ id }) => id)
  return {
    callIds,
    key: JSON.stringify([rewound.map(({ id, version }) => [id, version]), callIds])
  }
}
