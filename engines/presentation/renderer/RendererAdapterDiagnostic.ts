import type { PartPath } from "../package/PackageGraph.ts"

/** Something that the adapter replaced by a fallback. */
export interface RendererAdapterDiagnostic {
  readonly severity: "warning"
  readonly code: string
  readonly message: string
  readonly slideNumber: number
  readonly sourcePartPath?: PartPath
}
