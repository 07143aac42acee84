// Files that answers make, as the service gives them out.

/** Begins their addresses. */
export const ARTIFACT_FILE_PATH = "/api/artifacts/"

/** With the value "1", a HEAD request asks whether the file can be had, and how. */
export const ARTIFACT_FILE_PREFLIGHT_HEADER = "x-artifact-preflight"
/** On the answer to that: the file has to be read by the page. */
export const ARTIFACT_FILE_SIGNED_HEADER = "x-artifact-signed"

/** Why a file is not given out, one of the reasons. */
export const ARTIFACT_FILE_REFUSAL_HEADER = "x-artifact-refusal"
export const ARTIFACT_FILE_REFUSAL_REASONS = {
  FAILED: "failed",
  /** The header for the limit tells how large it may be. */
  TOO_LARGE: "too_large",
  /** Files are kept for a while only. */
  EXPIRED: "expired",
  /** The organization does not want such files to leave the service. */
  BLOCKED: "blocked"
} as const

/** With the reason `FAILED`: one of the details. */
export const ARTIFACT_FILE_REFUSAL_DETAIL_HEADER = "x-artifact-refusal-detail"
export const ARTIFACT_FILE_REFUSAL_DETAILS = {
  /** The answer has not finished writing it. */
  NOT_READY: "not_ready",
  STORAGE_UNAVAILABLE: "storage_unavailable"
} as const

/** The most bytes that the service signs. */
export const ARTIFACT_FILE_SIZE_LIMIT_HEADER = "x-artifact-size-limit"

type ValueOf<Values> = Values[keyof Values]

export type ArtifactFileRefusalReason =
  | ValueOf<typeof ARTIFACT_FILE_REFUSAL_REASONS>
  | ValueOf<typeof ARTIFACT_FILE_REFUSAL_DETAILS>
