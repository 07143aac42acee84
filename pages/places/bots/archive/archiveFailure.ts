/*
 * Sorts a failed archiving into "updating" when that is the trouble's reason, otherwise "failed".
 */
import { errorCodeOf, troubleReasonOf } from "../../../bots/procedures/index.ts"

export type ArchiveBotFailure = "updating" | "failed"

export const archiveBotFailureOf = (error: unknown): ArchiveBotFailure =>
  troubleReasonOf(errorCodeOf(error)) === "updating" ? "updating" : "failed"
