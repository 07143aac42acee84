import type { PartPath } from "../../../office-files/index.ts"
import type { ComputedSlide } from "../../reading/computed/ComputedView.ts"
import type { RendererAdapterDiagnostic } from "./RendererAdapterDiagnostic.ts"

const PREFIX = "pptx-computed-view-adapter."

/** Something else is drawn in place of what the file says. */
export const FALLBACK_WARNINGS = {
  missingTransform: `${PREFIX}missing-transform`,
  missingGroupChildTransform: `${PREFIX}missing-group-child-transform`,
  zeroGroupChildExtent: `${PREFIX}zero-group-child-extent`,
  rawBackground: `${PREFIX}raw-background-ignored`,
  rawFill: `${PREFIX}raw-fill-ignored`
} as const

/** An element that nothing here can draw, or that is not to be seen. */
export const SKIPPED_WARNINGS = {
  rawElement: `${PREFIX}raw-element-skipped`,
  hidden: `${PREFIX}hidden-element-skipped`
} as const

/** An element whose content the file doesn't hold, or not in a form that can be read. */
export const UNRESOLVED_WARNINGS = {
  image: `${PREFIX}unresolved-image`,
  chart: `${PREFIX}unresolved-chart`,
  smartArt: `${PREFIX}unresolved-smart-art`
} as const

export const OTHER_WARNINGS = {
  imageMimeType: `${PREFIX}unsupported-image-mime-type`,
  rectangleAlignment: `${PREFIX}unsupported-rectangle-alignment`
} as const

export function pushAdapterWarning(
  diagnostics: RendererAdapterDiagnostic[],
  code: string,
  message: string,
  { slideNumber }: Pick<ComputedSlide, "slideNumber">,
  sourcePartPath?: PartPath
): void {
  diagnostics.push({
    severity: "warning",
    code,
    message,
    slideNumber,
    ...(sourcePartPath !== undefined && { sourcePartPath })
  })
}
