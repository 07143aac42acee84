/*
 * Turns a refused path into an error that file code understands, and leaves notes of the refusal
 * first. Exclusion and access together give one cause, which picks the same reason for the note
 * and for the error's message.
 */
import { recordProtectedRead } from "../read-scope/collectProtectedReads.ts"
import { recordReadScopeRefusal } from "../read-scope/shellCall.ts"
import {
  EXCLUDED_PATH_REASONS,
  type ExcludedAccess,
  type Exclusion,
  toExclusionCause
} from "./Exclusion.ts"

export interface ExcludedPathRefusal {
  /** Under "/local-mount": the assistant reads it. */
  readonly mountPath: string
  readonly exclusion: Exclusion
  readonly access: ExcludedAccess
}

export class ExcludedPathError extends Error implements ExcludedPathRefusal {
  override readonly name = "ExcludedPathError"
  /**
   * Node's own code for a denied permission, so whoever checks error codes can treat this like a
   * refusal by the disk.
   */
  readonly code = "EACCES"
  readonly mountPath: string
  readonly exclusion: Exclusion
  readonly access: ExcludedAccess

  constructor(refusal: ExcludedPathRefusal) {
    super(`${refusal.mountPath}: ${EXCLUDED_PATH_REASONS[toExclusionCause(refusal)]}`)
    this.mountPath = refusal.mountPath
    this.exclusion = refusal.exclusion
    this.access = refusal.access
  }
}

/** Throws, after it has left a note for those who ask the user and explain to the assistant. */
export function refuseExcludedPath(refusal: ExcludedPathRefusal): never {
  const { mountPath, exclusion, access } = refusal
  // Only a protected read is noted here. A protected change gets the cause "protected_change" and
  // goes into the refusal record alone.
  if (exclusion.kind === "protected" && access === "read") recordProtectedRead(mountPath)
  const cause = toExclusionCause(refusal)
  recordReadScopeRefusal({
    path: mountPath,
    isListing: false,
    reason: EXCLUDED_PATH_REASONS[cause],
    exclusionCause: cause
  })
  // Has to come last, as nothing after it would run and the notes would be missing.
  throw new ExcludedPathError(refusal)
}
