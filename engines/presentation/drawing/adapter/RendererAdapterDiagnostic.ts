import type { PartPath } from "../../../office-files/index.ts"

/** Something that the adapter replaced by a fallback. */
export interface RendererAdapterDiagnostic {
  readonly severity: "warning"
  readonly code: string
  readonly message: string
  readonly slideNumber: number
  readonly sourcePartPath?: PartPath
}
