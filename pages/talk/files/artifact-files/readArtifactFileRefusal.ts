/*
 * Turns response headers into a typed refusal by letting through only values that the shared
 * records list.
 */
import {
  ARTIFACT_FILE_REFUSAL_DETAIL_HEADER,
  ARTIFACT_FILE_REFUSAL_DETAILS,
  ARTIFACT_FILE_REFUSAL_HEADER,
  ARTIFACT_FILE_REFUSAL_REASONS,
  ARTIFACT_FILE_SIZE_LIMIT_HEADER,
  type ArtifactFileRefusalReason
} from "#shared/records/chat-files/artifactFiles.ts"

export type ArtifactFileRefusal =
  | { readonly reason: Exclude<ArtifactFileRefusalReason, "too_large"> }
  | { readonly reason: "too_large"; readonly maxSignedBytes: number }

/** Why the service does not give a file out; null when it does not say. */
export function readArtifactFileRefusal(headers: Headers): ArtifactFileRefusal | null {
  // Gives the listed value rather than the header's text, which narrows the type; a missing header
  // matches nothing.
  const read = <Value extends string>(header: string, known: Readonly<Record<string, Value>>) =>
    Object.values(known).find((value) => value === headers.get(header))
  const reason = read(ARTIFACT_FILE_REFUSAL_HEADER, ARTIFACT_FILE_REFUSAL_REASONS)
  if (!reason) return null
  if (reason === "failed") {
    const detail = read(ARTIFACT_FILE_REFUSAL_DETAIL_HEADER, ARTIFACT_FILE_REFUSAL_DETAILS)
    // The detail, when known, replaces the general reason: "failed" with "not_ready" gives
    // "not_ready".
    return { reason: detail ?? reason }
  }
  if (reason !== "too_large") return { reason }
  // A missing header becomes 0, "much" NaN and "1e99" an unsafe integer. Each gives null, so
  // "too_large" never comes without a usable limit.
  const maxSignedBytes = Number(headers.get(ARTIFACT_FILE_SIZE_LIMIT_HEADER))
  return Number.isSafeInteger(maxSignedBytes) && maxSignedBytes > 0
    ? { reason, maxSignedBytes }
    : null
}
