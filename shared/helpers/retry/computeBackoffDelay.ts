export interface BackoffOptions {
  readonly baseMs?: number
  readonly capMs?: number
  readonly factor?: number
  /** How much of the delay is left to chance, so that many clients don't come back at once. */
  readonly jitter?: "full" | "equal" | "none"
  /** Uniform in [0, 1). */
  readonly random?: () => number
}

/** Milliseconds to wait before a retry. The first retry is attempt 1. */
export function computeBackoffDelay(
  attempt: number,
  {
    baseMs = 500,
    capMs = 30_000,
    factor = 2,
    jitter = "full",
    random = Math.random
  }: BackoffOptions = {}
): number {
  if (attempt <= 0) return 0
  const step = Math.min(capMs, baseMs * factor ** (attempt - 1))
  if (jitter === "none") return Math.floor(step)
  if (jitter === "equal") return Math.floor(step / 2 + (random() * step) / 2)
  return Math.floor(random() * step)
}
