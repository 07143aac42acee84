import type { SourceHandle } from "./SourceHandle.ts"

/** A problem that didn't stop the reading. */
export interface SourceDiagnostic {
  readonly severity: "warning" | "error"
  /** Stable, such as "part-missing". */
  readonly code: string
  readonly message: string
  readonly handle?: SourceHandle
}
