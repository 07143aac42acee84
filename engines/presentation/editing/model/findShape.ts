/*
 * Looks up drawings by handle through an index that is built once for each list of shapes. The
 * list itself is the key, so further look-ups in the same list needn't flatten its tree again.
 * This holds only while nobody changes a list in place: an edit has to put a new array into the
 * model, which then gets an index of its own.
 */
import type { PartPath } from "../../../office-files/index.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { sourceHandlesEqual } from "../../reading/origin/sourceHandlesEqual.ts"
import { flattenSourceShapeTree } from "../../reading/shapes/flattenSourceShapeTree.ts"
import type { ShapeNode } from "../../reading/shapes/ShapeNode.ts"

type DrawingPart = PptxSourceModel["slides" | "slideLayouts" | "slideMasters"][number]

/** The slide, layout or master with that path. */
export function findDrawingPart(
  { slides, slideLayouts, slideMasters }: PptxSourceModel,
  partPath: PartPath
): DrawingPart | undefined {
  const isIt = (part: DrawingPart) => part.partPath === partPath
  return slides.find(isIt) ?? slideLayouts.find(isIt) ?? slideMasters.find(isIt)
}

/** Throws when two drawings answer to it: nobody could say which one is meant. */
export function findShapeNodeBySourceHandle(
  source: PptxSourceModel,
  handle: SourceHandle
): ShapeNode | undefined {
  const shapes = findDrawingPart(source, handle.partPath)?.shapes ?? []
  // The address only narrows the search. A node id of "4" and, where there is no node id, an
  // ordering slot of 4 both give "4", so the handles themselves must still be compared.
  const found = (shapesByAddress(shapes).get(addressOf(handle)) ?? []).filter((shape) =>
    sourceHandlesEqual(shape.handle, handle)
  )
  if (found.length > 1) {
    throw new Error(
      `findShapeNodeBySourceHandle: more than one shape has the handle '${handle.nodeId}'`
    )
  }
  return found[0]
}

/**
 * Weak, so that an index can go as soon as its list of shapes is no longer in use.
 */
const byAddress = new WeakMap<readonly ShapeNode[], ReadonlyMap<string, readonly ShapeNode[]>>()

/** Whoever changes hundreds of drawings asks for each of them. */
function shapesByAddress(shapes: readonly ShapeNode[]): ReadonlyMap<string, readonly ShapeNode[]> {
  const known = byAddress.get(shapes)
  if (known) return known
  const addresses = new Map<string, ShapeNode[]>()
  for (const shape of flattenSourceShapeTree(shapes)) {
    const address = shape.handle ? addressOf(shape.handle) : ""
    const sharing = addresses.get(address)
    if (sharing) sharing.push(shape)
    else addresses.set(address, [shape])
  }
  byAddress.set(shapes, addresses)
  return addresses
}

/** Equal handles have the same one. */
const addressOf = ({ nodeId, orderingSlot, relationshipId }: SourceHandle): string =>
  `${nodeId ?? orderingSlot ?? relationshipId}`
