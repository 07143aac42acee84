/** A connector takes nothing more for a while. */
export interface ConnectorRateLimit {
  /** As people call it. Empty when the answer does not say. */
  readonly connector: string
  /** From then on it answers again. */
  readonly endsAt: Date | null
}

/** What the answer says of the limit that it has met. */
export function readRateLimitInput({
  connectorName,
  retryAt
}: Readonly<Record<string, unknown>>): ConnectorRateLimit {
  const endsAt = typeof retryAt === "string" ? new Date(retryAt) : null
  return {
    connector: typeof connectorName === "string" ? connectorName.trim() : "",
    endsAt: endsAt && !Number.isNaN(endsAt.getTime()) ? endsAt : null
  }
}

const rateLimitActions = ["retry", "continue"] as const
export type RateLimitAction = (typeof rateLimitActions)[number]

/** What was decided; null when it is nothing that this version knows. */
export function readRateLimitResult(value: unknown): RateLimitAction | null {
  const action = (value as { readonly action?: unknown } | null | undefined)?.action
  return rateLimitActions.find((known) => known === action) ?? null
}
