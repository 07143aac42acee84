import type { InsertTool } from "../insert/insertGeometry.ts"

/** Somebody moves the picture behind the slide, or behind all of them. */
export interface ReframingTool {
  readonly kind: "reframing"
  readonly isForAll: boolean
}

/** What the next press on the slide is for. */
export type StageTool = InsertTool | ReframingTool | { readonly kind: "comment" }
