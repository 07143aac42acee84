/*
 * Computes a SmartArt frame from the drawing saved with it. The frame's link leads to the
 * diagram's data, the data names the drawing, and the shapes read from that are placed in the
 * frame and computed like other elements. If a link, the drawing or the frame's transform is
 * absent, the element still comes back, but without a diagramDrawing.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import type { SourceTransform } from "../../paint/SourceTransform.ts"
import type { ChildTransform, SourceSmartArt } from "../../source/ShapeNode.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import type {
  ComputeContext,
  ComputedSmartArt,
  DiagramDiagnostic,
  DiagramDrawing,
  SourceLayer
} from "../ComputedView.ts"
import { inheritedTransform } from "../elements/computeAppearance.ts"
import { computeElement } from "../elements/computeElement.ts"
import { templatePlaceholderMatch } from "../placeholders/findPlaceholderMatch.ts"
import { findComputedRelationship } from "../relationships/resolveComputedRelationships.ts"
import { dataModelDrawingRelationship } from "./dataModelDrawingRelationship.ts"
import { placeDiagramNode } from "./placeDiagramNode.ts"
import { readDiagramDrawing } from "./readDiagramDrawing.ts"

/** A diagram as whoever saved it last drew it. We lay out none ourselves. */
export function computeSmartArtElement(
  context: ComputeContext,
  node: SourceSmartArt,
  layer: SourceLayer,
  partPath: PartPath
): ComputedSmartArt {
  const placeholderMatch = templatePlaceholderMatch(context, node, layer)
  // Needed before the drawing, since its nodes are placed relative to this frame. It may come from
  // the matched placeholder.
  const transform = inheritedTransform(node, placeholderMatch)
  const { source } = context
  const data = findComputedRelationship(source, partPath, "diagramData", node.dataRelationshipId)
  const drawing = dataModelDrawingRelationship(source, partPath, data?.targetPartPath)
  return withoutUndefined({
    kind: "smartArt" as const,
    sourceLayer: layer,
    sourcePartPath: partPath,
    sourceNode: node,
    placeholder: node.placeholder,
    placeholderMatch,
    transform,
    diagramDrawing:
      drawing?.targetPartPath === undefined || !transform
        ? undefined
        : computeDrawing(context, drawing.targetPartPath, transform, layer)
  })
}

function computeDrawing(
  context: ComputeContext,
  partPath: PartPath,
  frame: SourceTransform,
  layer: SourceLayer
): DiagramDrawing | undefined {
  const drawing = readDiagramDrawing(context.source, partPath)
  if (!drawing) return undefined
  // Without a space of its own the drawing is taken to be as large as the frame, with its origin
  // at 0, 0 rather than at the frame's place on the slide.
  const space: ChildTransform = drawing.childTransform ?? { ...frame, offsetX: 0, offsetY: 0 }
  // Nodes are placed first and computed after, so computeElement sees the new places. It is given
  // the path of the drawing, not of the frame, as that is the part the nodes come from.
  const children = drawing.nodes
    .flatMap((node) => placeDiagramNode(node, space, frame))
    .map((node) => computeElement(context, node, layer, partPath))
  // A raw child stays among the children and is also reported with a warning. Only the direct
  // children are looked at, not those inside groups.
  const diagnostics = children.flatMap((child): DiagramDiagnostic[] =>
    child.kind === "raw"
      ? [
          {
            severity: "warning",
            code: "pptx-smartart.element-not-drawn",
            message: `The diagram's element '${child.sourceNode.raw.node.name}' is not drawn.`,
            sourcePartPath: partPath
          }
        ]
      : []
  )
  return { children, diagnostics }
}
