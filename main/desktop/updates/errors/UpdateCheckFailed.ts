/*
 * Wraps whatever a check or download failed with in one tagged error, whose kind separates
 * offline, download and generic faults. The static methods pick the kind, and the constructor
 * takes over the message and stack of the cause.
 */
import { Data } from "effect"
import type { UpdateErrorKind } from "#shared/desktop/updates/states.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { isTransientNetworkError, persistentNetworkErrorCode } from "./networkErrors.ts"

export class UpdateCheckFailed extends Data.TaggedError("UpdateCheckFailed")<{
  readonly cause: unknown
  readonly kind: UpdateErrorKind
}> {
  constructor(fields: { readonly cause: unknown; readonly kind: UpdateErrorKind }) {
    super(fields)
    const { cause } = fields
    this.message = messageOf(cause)
    if (cause instanceof Error && cause.stack) this.stack = cause.stack
  }

  static fromCause(cause: unknown): UpdateCheckFailed {
    // An error that is already wrapped keeps the kind it was given first.
    if (cause instanceof UpdateCheckFailed) return cause
    const isOffline = cause instanceof Error && isTransientNetworkError(cause.message)
    return new UpdateCheckFailed({ cause, kind: isOffline ? "offline" : "generic" })
  }

  /** For what failed after a check had found a version. */
  static fromDownloadCause(cause: unknown): UpdateCheckFailed {
    // The lookup follows nested causes, so even a wrapped certificate fault becomes a download
    // error.
    return cause instanceof Error && persistentNetworkErrorCode(cause)
      ? new UpdateCheckFailed({ cause, kind: "download" })
      : UpdateCheckFailed.fromCause(cause)
  }
}
