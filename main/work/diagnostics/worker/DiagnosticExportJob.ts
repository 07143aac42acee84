import type { JsonValue } from "#shared/helpers/redaction/index.ts"

/** What the main process knows when somebody wants an archive. */
export interface DiagnosticExportJob {
  /** Of the desktop shell. */
  readonly logsFolder: string
  /** Null when its place is unknown. */
  readonly appServerLogFile: string | null
  readonly session: DiagnosticSession | null
  readonly environment: JsonValue
  readonly ui: JsonValue
  /** What is missing for a reason that only the main process knows. */
  readonly warnings: readonly string[]
  /** Made by the job. Whoever gave it removes it. */
  readonly stagingFolder: string
  readonly archive: string
}

/** The coding session that somebody has open. */
export interface DiagnosticSession {
  readonly sessionId: string
  /** Where the agent runtime writes down what happens in it. */
  readonly path: string
}
