/*
 * Resolves what a shape inherits, and tells whether an empty placeholder would show anything. The
 * placeholder's origin is looked up first, and the match found there feeds both the appearance and
 * the text. The predicates then work on the computed element, going back to its source node for
 * content that yields no words.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type {
  ComputeContext,
  PlaceholderMatch,
  SourceLayer
} from "../../inherited/ComputeContext.ts"
import type { ComputedFill } from "../../inherited/ComputedPaint.ts"
import type { ComputedTextBody } from "../../inherited/ComputedText.ts"
import { placeholderOrigin } from "../../inherited/placeholders/placeholderOrigin.ts"
import { fontReferenceTextStyle } from "../../inherited/text/buildTextStyleChain.ts"
import { computeTextBody } from "../../inherited/text/computeTextBody.ts"
import type { ShapeNode, SourceShape } from "../../shapes/ShapeNode.ts"
import type { TextBody } from "../../text/TextBody.ts"
import type { ComputedElement, ComputedShape } from "../ComputedView.ts"
import { computeAppearance } from "./computeAppearance.ts"

export function computeShapeElement(
  context: ComputeContext,
  node: SourceShape,
  layer: SourceLayer,
  partPath: PartPath
): ComputedShape {
  // Has to come first: appearance and text both inherit through the match it finds.
  const origin = placeholderOrigin(context, node, layer, partPath)
  return withoutUndefined({
    ...origin,
    kind: "shape" as const,
    ...computeAppearance(context, node, origin.placeholderMatch, partPath),
    textBody:
      node.textBody && computeShapeText(context, node, node.textBody, origin.placeholderMatch)
  })
}

function computeShapeText(
  context: ComputeContext,
  { placeholder, style }: SourceShape,
  body: TextBody,
  match: PlaceholderMatch | undefined
): ComputedTextBody {
  // The layout stands before the master, so the nearer template is asked first. A matched node
  // that isn't a shape, such as an image, becomes undefined but keeps its place in the list.
  const templates = match ? [match.layoutNode, match.masterNode].map(shapeOf) : []
  // The shape's own font reference wins, then the layout's, then the master's.
  const fontReference =
    style?.fontRef ?? templates.find((template) => template?.style?.fontRef)?.style?.fontRef
  // A placeholder that names no type counts as "obj", while a shape that is no placeholder passes
  // undefined.
  return computeTextBody(
    context,
    body,
    templates.map((template) => template?.textBody),
    placeholder && (placeholder.type ?? "obj"),
    undefined,
    fontReferenceTextStyle(fontReference)
  )
}

const shapeOf = (node: ShapeNode | undefined): SourceShape | undefined =>
  node?.kind === "shape" ? node : undefined

/** PowerPoint shows no prompt of an empty placeholder, only what the placeholder paints. */
export function isUnseenPlaceholder(element: ComputedElement): boolean {
  return (
    element.kind === "shape" &&
    element.placeholder !== undefined &&
    !hasText(element.textBody) &&
    !holdsMoreThanText(element.sourceNode) &&
    !paints(element.fill) &&
    !paints(element.outline?.fill)
  )
}

/** Whether something stands in the text that gives no words, such as an equation. */
export const holdsMoreThanText = ({ textBody }: SourceShape): boolean =>
  textBody?.paragraphs.some(({ rawSidecars }) => rawSidecars !== undefined) ?? false

function hasText(body: ComputedTextBody | undefined): boolean {
  // A single space is text enough; only runs of "" count as empty.
  return body?.paragraphs.some(({ runs }) => runs.some(({ text }) => text !== "")) ?? false
}

function paints(fill: ComputedFill | undefined): boolean {
  // A raw fill counts as painting nothing, just like "none" or a missing one.
  return fill !== undefined && fill.kind !== "none" && fill.kind !== "raw"
}
