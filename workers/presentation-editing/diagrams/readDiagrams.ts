/*
 * Finds the diagrams of a slide by the names of its shapes. Shapes and tables whose names parse as
 * diagram parts are gathered under the id of their diagram, in the order of the slide. Each list
 * is then joined into nodes by key and the edges between them, with labels matched to edges by
 * number.
 */
import type { ShapeNode } from "#engines/presentation/index.ts"
import {
  type DiagramPart,
  diagramPartKey,
  parseDiagramName
} from "#shared/records/presentations/diagramNames.ts"
import { isChangeable } from "../targets.ts"

/** Boxes of a slide, and the lines between them that follow when one of the boxes moves. */
export interface Diagram {
  readonly id: string
  /** By their keys. */
  readonly nodes: ReadonlyMap<string, DiagramShape>
  /** Those whose two boxes are there. */
  readonly edges: readonly DiagramEdge[]
}

export type DiagramShape = Extract<ShapeNode, { readonly kind: "shape" | "table" }>
type Shape = Extract<ShapeNode, { readonly kind: "shape" }>

export interface DiagramEdge {
  readonly number: number
  readonly from: string
  readonly to: string
  readonly shape: Shape
  readonly label: Shape | undefined
}

/** Of two drawings that claim to be the same part, the first one is. */
export function readDiagrams(shapes: readonly ShapeNode[]): readonly Diagram[] {
  const claimed = new Set<string>()
  const parts = new Map<string, [DiagramPart, DiagramShape][]>()
  for (const shape of shapes) {
    if (shape.kind !== "shape" && shape.kind !== "table") continue
    const part = parseDiagramName(shape.name)
    const key = part && diagramPartKey(part)
    // The claim is made on first sight, so a copied box with the same name stays an ordinary shape
    // here and never replaces the original.
    if (key === undefined || claimed.has(key)) continue
    claimed.add(key)
    const known = parts.get(part!.diagramId)
    if (known) known.push([part!, shape])
    else parts.set(part!.diagramId, [[part!, shape]])
  }
  return Array.from(parts, ([id, list]) => joinParts(id, list))
}

function joinParts(id: string, parts: readonly [DiagramPart, DiagramShape][]): Diagram {
  const nodes = new Map<string, DiagramShape>()
  const labels = new Map<number, Shape>()
  for (const [part, shape] of parts) {
    if (part.part === "node") nodes.set(part.key, shape)
    if (part.part === "label" && isMovable(shape)) labels.set(part.number, shape)
  }
  // This needs a second pass, because an edge may stand before its boxes in the list. An edge
  // without both boxes is left out, and a label that matches no remaining edge goes with it.
  const edges = parts.flatMap(([part, shape]): DiagramEdge[] => {
    if (part.part !== "edge" || !isMovable(shape)) return []
    const { number, from, to } = part
    const isWhole = nodes.has(from) && nodes.has(to)
    return isWhole ? [{ number, from, to, shape, label: labels.get(number) }] : []
  })
  return { id, nodes, edges }
}

const isMovable = (shape: DiagramShape): shape is Shape =>
  shape.kind === "shape" && isChangeable(shape)
