/*
 * Draws a diagram as a group made of the shapes in its stored drawing. Without a drawing there is
 * a warning, and the diagram's text boxes are drawn instead; if there are none of those, nothing
 * is. The children go through adaptElement, which in turn calls this for diagrams; the circular
 * import works because both are used only when called.
 */
import type { ComputedSlide, ComputedSmartArt } from "../../../reading/computed/ComputedView.ts"
import type { RendererGroup } from "../../model/RendererSlide.ts"
import { pushAdapterWarning, UNRESOLVED_WARNINGS } from "../adapterWarnings.ts"
import type { ImageHref } from "../paint/adaptPicture.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptElement } from "./adaptElement.ts"
import { adaptIdentity, adaptTransform } from "./adaptFrame.ts"

/** The diagram's shapes have their places on the slide, and so has the group around them. */
export function adaptSmartArt(
  diagram: ComputedSmartArt,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref: ImageHref | undefined
): RendererGroup[] {
  const { diagramDrawing, textBoxes = [], sourceNode, sourcePartPath: partPath } = diagram
  if (!diagramDrawing) {
    const message = `The file has no drawing of the diagram '${sourceNode.name ?? ""}'.`
    pushAdapterWarning(diagnostics, UNRESOLVED_WARNINGS.smartArt, message, slide, partPath)
    if (textBoxes.length === 0) return []
  }
  // Used for both spaces, it gives scale 1 and no shift: a child at x = 500 stays at 500.
  const transform = adaptTransform(diagram.transform, slide, diagnostics, partPath)
  return [
    {
      type: "group",
      transform,
      childTransform: transform,
      children: (diagramDrawing?.children ?? textBoxes).flatMap((child) =>
        adaptElement(child, slide, diagnostics, imageHref)
      ),
      effects: null,
      ...adaptIdentity(diagram, slide)
    }
  ]
}
