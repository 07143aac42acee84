import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** What became of a prompt, and when, in milliseconds since 1970. */
export interface PromptStatus {
  readonly at: number
  readonly state: "dismissed" | "not_eligible"
}

export interface PromptRecord {
  readonly status: PromptStatus
}

/** Also reads older records, which were the status itself. */
export function parseRecord(stored: unknown): PromptRecord | undefined {
  if (!isRecord(stored)) return undefined
  const status = parseStatus(stored["status"] ?? stored)
  return status && { status }
}

export function parseStatus(value: unknown): PromptStatus | undefined {
  if (!isRecord(value)) return undefined
  const { at, state } = value
  const isKnown = state === "dismissed" || state === "not_eligible"
  return isKnown && typeof at === "number" && Number.isFinite(at) ? { at, state } : undefined
}
