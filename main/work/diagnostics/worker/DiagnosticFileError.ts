import { Data } from "effect"

/** One file does not get into the archive. The others do. */
export class DiagnosticFileError extends Data.TaggedError("DiagnosticFileError")<{
  /** Inside the archive. */
  readonly path: string
  readonly message: string
  readonly cause?: unknown
}> {}
