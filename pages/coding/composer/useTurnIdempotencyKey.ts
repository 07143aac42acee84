import { useState } from "react"

export interface TurnIdempotencyKey {
  /** The same for all that belongs to one message. */
  readonly ensure: () => string
  /** The next message has another one. */
  readonly reset: () => void
}

/** The name of the message that is being written. Whoever asks first makes it. */
export function useTurnIdempotencyKey(initialKey?: string): TurnIdempotencyKey {
  const [operations] = useState(() => createTurnIdempotencyKey(initialKey))
  return operations
}

function createTurnIdempotencyKey(initialKey?: string): TurnIdempotencyKey {
  let key = initialKey
  return {
    ensure: () => (key ??= crypto.randomUUID()),
    reset: () => {
      key = undefined
    }
  }
}
