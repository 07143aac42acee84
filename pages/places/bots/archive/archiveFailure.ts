import { errorCodeOf } from "../../../bots/procedures/index.ts"

export type ArchiveBotFailure = "updating" | "failed"

const UPDATING: ReadonlySet<string | null> = new Set([
  "UNPROCESSABLE_CONTENT",
  "SERVICE_UNAVAILABLE"
])

export const archiveBotFailureOf = (error: unknown): ArchiveBotFailure =>
  UPDATING.has(errorCodeOf(error)) ? "updating" : "failed"
