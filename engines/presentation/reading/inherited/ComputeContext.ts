import type {
  ColorContext,
  MediaPart,
  PartPath,
  Relationship
} from "../../../office-files/index.ts"
import type { PptxSourceModel, SlideLayout, SlideMaster } from "../deck/PptxSourceModel.ts"
import type { Theme } from "../deck/Theme.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import type { ComputedFill } from "./ComputedPaint.ts"

/** What every computation of one slide is given. Its colour map has the overrides of layout and slide. */
export interface ComputeContext extends ColorContext {
  readonly source: PptxSourceModel
  readonly layout?: SlideLayout
  readonly master?: SlideMaster
  readonly theme?: Theme
  readonly relationships: readonly ComputedRelationship[]
  readonly slideNumber: number
  /** Absent when a layout or master is computed alone. */
  readonly slideShapes?: readonly ShapeNode[]
  /** Of the nearest group around that has a fill. */
  readonly groupFill?: ComputedFill
  /** How many more shapes diagrams may have: a thousand frames and slides can show the same drawing. */
  readonly diagramRoom?: { shapes: number }
}

/** A link of a part with what it leads to. */
export interface ComputedRelationship {
  readonly id: string
  readonly type: string
  readonly source: Relationship
  /** A part path, or as written when it leads out of the package. */
  readonly target: string
  readonly targetMode?: Relationship["targetMode"]
  readonly targetPartPath?: PartPath
  readonly media?: MediaPart
}

/** Whose shape tree or background it is. */
export type SourceLayer = "slide" | "layout" | "master"

/** The placeholders that an element inherits from. */
export interface PlaceholderMatch {
  readonly layoutNode?: ShapeNode
  readonly masterNode?: ShapeNode
}
