import type { PartPath } from "../../../office-files/index.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type { RendererWarningContext } from "../fonts/WarningLogger.ts"

/** A problem of any stage on the way from a file to its slides. */
export interface NormalizedDiagnostic {
  readonly source: "document" | "computed-view" | "renderer-adapter" | "renderer"
  readonly severity: "warning" | "error"
  readonly code: string
  readonly message: string
  /** Absent for problems of the whole deck. */
  readonly slideNumber?: number
  readonly sourcePartPath?: PartPath
  /** Only "document" has one. */
  readonly handle?: SourceHandle
  /** Only "renderer" has one. */
  readonly context?: RendererWarningContext
}
