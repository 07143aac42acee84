/*
 * Describes a region as a binary tree: rectangles, paths and the empty or infinite region are
 * leaves, and a `combine` node joins two subtrees by its `combineMode`.
 */
import type { PlusPath } from "./PlusPath.ts"

export interface PlusRegion {
  readonly kind: "plus-region"
  readonly root: PlusRegionNode
}

export type PlusRegionNode =
  | {
      readonly type: "rect"
      readonly x: number
      readonly y: number
      readonly width: number
      readonly height: number
    }
  | { readonly type: "path"; readonly path: PlusPath }
  | { readonly type: "empty" | "infinite" }
  | {
      readonly type: "combine"
      readonly combineMode: number
      readonly left: PlusRegionNode
      readonly right: PlusRegionNode
    }
