import type { ChartModel } from "../charts/ChartModel.ts"
import type { ColorContext, ResolvedColor } from "../colours/ResolvedColor.ts"
import type { MediaPart, PartPath, Relationship } from "../package/PackageGraph.ts"
import type { ImageCrop, ImageFillTile, StretchRectangle } from "../paint/SourceFill.ts"
import type { SourceTransform } from "../paint/SourceTransform.ts"
import type { Background } from "../source/Background.ts"
import type {
  PptxSourceModel,
  SlideLayout,
  SlideMaster,
  SlideSize
} from "../source/PptxSourceModel.ts"
import type {
  ChildTransform,
  Placeholder,
  ShapeNode,
  SourceChart,
  SourceConnector,
  SourceGeometry,
  SourceGroup,
  SourceImage,
  SourceRawNode,
  SourceShape,
  SourceSmartArt,
  SourceTable
} from "../source/ShapeNode.ts"
import type { Theme } from "../source/Theme.ts"
import type { ComputedTable } from "../tables/ComputedTable.ts"
import type {
  ComputedBlipEffects,
  ComputedEffects,
  ComputedFill,
  ComputedOutline
} from "./ComputedPaint.ts"
import type { ComputedTextBody } from "./ComputedText.ts"

/** Slides with all that they inherit, in the units of the file. */
export interface ComputedView {
  readonly slideSize?: SlideSize
  readonly slides: readonly ComputedSlide[]
}

export interface ComputedSlide {
  /** The place in the deck, from 1 on. */
  readonly slideNumber: number
  /** Of the slide itself, or of the layout or master that is shown alone. */
  readonly partPath: PartPath
  readonly background?: ComputedBackground
  /** In drawing order: the drawings of master and layout come first. */
  readonly elements: readonly ComputedElement[]
  readonly showMasterShapes?: boolean
  readonly themePartPath?: PartPath
  readonly relationships: readonly ComputedRelationship[]
}

/** Whose shape tree or background it is. */
export type SourceLayer = "slide" | "layout" | "master"

export type ComputedBackground = {
  readonly sourceLayer: SourceLayer
  readonly source: Background
} & (
  | { readonly kind: "fill"; readonly fill: ComputedFill }
  | {
      readonly kind: "styleReference"
      readonly index: number
      readonly color?: ResolvedColor
      /** The theme's own background fill of that index, in the colour of the reference. */
      readonly fill?: ComputedFill
    }
  | { readonly kind: "raw" }
)

export type ComputedElement =
  | ComputedShape
  | ComputedImage
  | ComputedConnector
  | ComputedGroup
  | ComputedTableElement
  | ComputedChart
  | ComputedSmartArt
  | ComputedRawElement

interface ElementBase<Node extends ShapeNode> {
  readonly sourceLayer: SourceLayer
  readonly sourcePartPath: PartPath
  readonly sourceNode: Node
}

interface PlaceholderElement<Node extends ShapeNode> extends ElementBase<Node> {
  readonly placeholder?: Placeholder
  readonly placeholderMatch?: PlaceholderMatch
}

/** The placeholders that an element inherits from. */
export interface PlaceholderMatch {
  readonly layoutNode?: ShapeNode
  readonly masterNode?: ShapeNode
}

export interface ComputedShape extends PlaceholderElement<SourceShape> {
  readonly kind: "shape"
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  readonly fill?: ComputedFill
  readonly outline?: ComputedOutline
  readonly effects?: ComputedEffects
  readonly textBody?: ComputedTextBody
}

export interface ComputedImage extends PlaceholderElement<SourceImage> {
  readonly kind: "image"
  readonly relationship?: ComputedRelationship
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  readonly fill?: ComputedFill
  readonly outline?: ComputedOutline
  readonly effects?: ComputedEffects
  readonly blipEffects?: ComputedBlipEffects
  readonly crop?: ImageCrop
  readonly stretch?: StretchRectangle
  readonly tile?: ImageFillTile
}

export interface ComputedConnector extends ElementBase<SourceConnector> {
  readonly kind: "connector"
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  readonly outline?: ComputedOutline
  readonly effects?: ComputedEffects
}

export interface ComputedGroup extends ElementBase<SourceGroup> {
  readonly kind: "group"
  readonly transform?: SourceTransform
  readonly childTransform?: ChildTransform
  readonly fill?: ComputedFill
  readonly effects?: ComputedEffects
  readonly children: readonly ComputedElement[]
}

export interface ComputedTableElement extends PlaceholderElement<SourceTable> {
  readonly kind: "table"
  readonly transform?: SourceTransform
  readonly table: ComputedTable
}

export interface ComputedChart extends PlaceholderElement<SourceChart> {
  readonly kind: "chart"
  readonly transform?: SourceTransform
  readonly relationship?: ComputedRelationship
  readonly chartXml?: string
  readonly chartData?: ChartModel
  /** Behind the chart, when that is more than one colour. */
  readonly fill?: ComputedFill
}

export interface ComputedSmartArt extends PlaceholderElement<SourceSmartArt> {
  readonly kind: "smartArt"
  readonly transform?: SourceTransform
  /** Absent when the file has only the diagram's data and no drawing of it. */
  readonly diagramDrawing?: DiagramDrawing
  /** The diagram's texts, in place of a drawing. */
  readonly textBoxes?: readonly ComputedElement[]
}

export interface DiagramDrawing {
  /** With places on the slide. */
  readonly children: readonly ComputedElement[]
  readonly diagnostics: readonly DiagramDiagnostic[]
}

export interface DiagramDiagnostic {
  readonly severity: "warning" | "error"
  readonly code: string
  readonly message: string
  readonly sourcePartPath: PartPath
}

export interface ComputedRawElement extends PlaceholderElement<SourceRawNode> {
  readonly kind: "raw"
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
