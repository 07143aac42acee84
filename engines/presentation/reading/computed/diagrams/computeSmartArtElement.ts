/*
 * Turns a diagram's frame into elements with places on the slide. From the frame's data part it
 * looks for a drawing and places its nodes; when that yields nothing, it reads the texts from the
 * data and lays them out as boxes. Both ways need the frame's transform and take from the same
 * `diagramRoom`, a budget that the contexts of a view's slides share and that is lowered in place.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type { ComputeContext, SourceLayer } from "../../inherited/ComputeContext.ts"
import { placeholderOrigin } from "../../inherited/placeholders/placeholderOrigin.ts"
import {
  findComputedRelationship,
  resolveComputedRelationships
} from "../../inherited/relationships/resolveComputedRelationships.ts"
import type { SourceTransform } from "../../paint/SourceTransform.ts"
import type { ChildTransform, SourceSmartArt } from "../../shapes/ShapeNode.ts"
import type {
  ComputedElement,
  ComputedSmartArt,
  DiagramDiagnostic,
  DiagramDrawing
} from "../ComputedView.ts"
import { inheritedTransform } from "../elements/computeAppearance.ts"
import { computeElement } from "../elements/computeElement.ts"
import { dataModelDrawingRelationship } from "./dataModelDrawingRelationship.ts"
import { placeDiagramNode } from "./placeDiagramNode.ts"
import { placeDiagramTexts } from "./placeDiagramTexts.ts"
import { readDiagramDrawing } from "./readDiagramDrawing.ts"
import { readDiagramTexts } from "./readDiagramTexts.ts"

/** A diagram as whoever saved it last drew it. Of one that no one drew, all texts are there, in boxes. */
export function computeSmartArtElement(
  context: ComputeContext,
  node: SourceSmartArt,
  layer: SourceLayer,
  partPath: PartPath
): ComputedSmartArt {
  const origin = placeholderOrigin(context, node, layer, partPath)
  const transform = inheritedTransform(node, origin.placeholderMatch)
  const { source } = context
  const data = findComputedRelationship(source, partPath, "diagramData", node.dataRelationshipId)
  const drawing = dataModelDrawingRelationship(source, partPath, data?.targetPartPath)
  // Without a frame there is nowhere to put the shapes, so neither drawing nor text boxes are
  // made.
  const diagramDrawing =
    drawing?.targetPartPath === undefined || !transform
      ? undefined
      : computeDrawing(context, drawing.targetPartPath, transform, layer)
  return withoutUndefined({
    kind: "smartArt" as const,
    ...origin,
    transform,
    diagramDrawing,
    textBoxes:
      diagramDrawing || !transform
        ? undefined
        : computeTextBoxes(context, data?.targetPartPath, transform, layer, partPath)
  })
}

/**
 * Texts that exceed the room left give undefined, without a diagnostic, and take nothing from the
 * budget. The boxes are computed as nodes of the slide's part, not of the data part.
 */
function computeTextBoxes(
  context: ComputeContext,
  dataPartPath: PartPath | undefined,
  frame: SourceTransform,
  layer: SourceLayer,
  partPath: PartPath
): readonly ComputedElement[] | undefined {
  const texts = readDiagramTexts(context.source, dataPartPath)
  const { diagramRoom } = context
  if (!texts || (diagramRoom && texts.lineCount > diagramRoom.shapes)) return undefined
  if (diagramRoom) diagramRoom.shapes -= texts.lineCount
  return placeDiagramTexts(texts, frame).map((box) => computeElement(context, box, layer, partPath))
}

function computeDrawing(
  context: ComputeContext,
  partPath: PartPath,
  frame: SourceTransform,
  layer: SourceLayer
): DiagramDrawing | undefined {
  const drawing = readDiagramDrawing(context.source, partPath)
  // An empty drawing counts as none, so the caller falls back to the text boxes.
  if (!drawing || drawing.shapeCount === 0) return undefined
  const warn = (code: string, message: string): DiagramDiagnostic => ({
    severity: "warning",
    code: `pptx-smartart.${code}`,
    message,
    sourcePartPath: partPath
  })
  const { diagramRoom } = context
  // The result is a drawing without children, not undefined, so the text boxes do not step in.
  // With room for 100000 shapes, a first drawing of 60000 leaves 40000, and a second of 60000 ends
  // here.
  if (diagramRoom && drawing.shapeCount > diagramRoom.shapes)
    return {
      children: [],
      diagnostics: [warn("too-many-shapes", "The slide's diagrams have too many shapes.")]
    }
  if (diagramRoom) diagramRoom.shapes -= drawing.shapeCount
  // A drawing without its own child space is taken to be as large as the frame and to start at 0,
  // 0.
  const space: ChildTransform = drawing.childTransform ?? { ...frame, offsetX: 0, offsetY: 0 }
  // The nodes' links belong to the drawing's part, so they replace the slide's in the context.
  const relationships = resolveComputedRelationships(context.source, partPath)
  const elements = drawing.nodes
    .flatMap((node) => placeDiagramNode(node, space, frame))
    .map((node) => computeElement({ ...context, relationships }, node, layer, partPath))
  return {
    children: elements.filter(({ kind }) => kind !== "raw"),
    diagnostics: elements.flatMap((element) =>
      element.kind === "raw"
        ? warn(
            "element-not-drawn",
            `The diagram's element '${element.sourceNode.raw.node.name}' is not drawn.`
          )
        : []
    )
  }
}
