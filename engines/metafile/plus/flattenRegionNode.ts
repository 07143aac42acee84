/*
 * Turns a tree of region nodes into one clip region in surface pixels. Leaves become shapes, and a
 * combine node flattens both of its sides and merges the results. The whole tree draws on one
 * budget, and `exact` travels upwards with the regions. A null region stands for the infinite one,
 * so it must not be confused with the empty shape.
 */
import { emptyClipShape, transformedRectShape } from "../clipping/clipShapes.ts"
import { combineClipRegions, type CombinedClip } from "../clipping/combineClipRegions.ts"
import { opOfPlusMode } from "../clipping/regionModes.ts"
import type { ClipDomain, ClipShape } from "../geometry/ClipRegion.ts"
import type { Matrix } from "../geometry/Matrix.ts"
import { PathRecorder, transformedTarget } from "../geometry/pathCommands.ts"
import type { PlusPath } from "../plus-objects/PlusPath.ts"
import type { PlusRegionNode } from "../plus-objects/PlusRegion.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"
import { replayEmfPlusPath } from "./replayEmfPlusPath.ts"

const MAX_REGION_FLATTEN_DEPTH = 64
/** What a part of a region and each point of its paths cost, in pixels. */
const NODE_COST = 50
const POINT_COST = 20

/** A tree of regions as one region in surface pixels, as far as the budget has room for it. */
export function flattenRegionNode(
  node: PlusRegionNode,
  matrix: Matrix,
  depth: number,
  domain: ClipDomain,
  budget?: WorkBudget
): CombinedClip {
  const points = node.type === "path" ? node.path.points.length : 0
  // Charged before the path is replayed: 10 points cost 50 + 10 * 20 = 250. Without a budget the
  // call yields undefined, which counts as affordable.
  const canAfford = budget?.takePixels(NODE_COST + points * POINT_COST) !== false
  // Depth 64 is still flattened; anything deeper becomes an empty shape marked as not exact.
  if (depth > MAX_REGION_FLATTEN_DEPTH || !canAfford) {
    return { region: [emptyClipShape()], exact: false }
  }
  switch (node.type) {
    case "rect": {
      const { x, y, width, height } = node
      return { region: [transformedRectShape(x, y, width, height, matrix)], exact: true }
    }
    case "path":
      return { region: [plusPathShape(node.path, matrix)], exact: true }
    case "infinite":
      return { region: null, exact: true }
    case "combine": {
      const left = flattenRegionNode(node.left, matrix, depth + 1, domain, budget)
      const right = flattenRegionNode(node.right, matrix, depth + 1, domain, budget)
      const op = node.combineMode === 0 ? "intersect" : opOfPlusMode(node.combineMode)
      const combined = combineClipRegions(left.region, right.region, op, domain, budget)
      // The merge sees only the regions, so the flags of both sides have to be added here.
      return { ...combined, exact: combined.exact && left.exact && right.exact }
    }
    default:
      // An empty region is an exact answer, unlike the same shape returned above when giving up.
      return { region: [emptyClipShape()], exact: true }
  }
}

/** An EMF+ path as a clip shape in surface pixels. */
export function plusPathShape(path: PlusPath, matrix: Matrix): ClipShape {
  const recorder = new PathRecorder()
  replayEmfPlusPath(transformedTarget(recorder, matrix), path)
  return { cmds: recorder.cmds, fillRule: path.fillRule ?? "nonzero", simple: false }
}
