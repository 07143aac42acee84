/*
 * Declares the read-only result that the compute functions hand out: a view holds slides, a slide
 * holds a background and a tree of elements, and groups and diagram drawings hold elements again.
 * `kind` tells the variants of a background or an element apart, so a switch on it narrows the
 * type. Beside the computed values, each element and background keeps its source node and layer,
 * which lets a caller get back from what is shown to what the file says.
 */
import type { PartPath, ResolvedColor } from "../../../office-files/index.ts"
import type { ChartModel } from "../charts/ChartModel.ts"
import type { Background } from "../deck/Background.ts"
import type { SlideSize } from "../deck/PptxSourceModel.ts"
import type {
  ComputedRelationship,
  PlaceholderMatch,
  SourceLayer
} from "../inherited/ComputeContext.ts"
import type {
  ComputedBlipEffects,
  ComputedEffects,
  ComputedFill,
  ComputedOutline
} from "../inherited/ComputedPaint.ts"
import type { ComputedTextBody } from "../inherited/ComputedText.ts"
import type { ImageCrop, ImageFillTile, StretchRectangle } from "../paint/SourceFill.ts"
import type { SourceTransform } from "../paint/SourceTransform.ts"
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
} from "../shapes/ShapeNode.ts"
import type { ComputedTable } from "../tables/ComputedTable.ts"

/** Slides with all that they inherit, in the units of the file. */
export interface ComputedView {
  readonly slideSize?: SlideSize
  readonly slides: readonly ComputedSlide[]
}

/**
 * One slide, or one layout or master shown as a slide. Slides of the same layout can share the
 * very same element objects for its drawings, so changing one in place would change the others
 * too.
 */
export interface ComputedSlide {
  /** The place in the deck, from 1 on. */
  readonly slideNumber: number
  /** Of the slide itself, or of the layout or master that is shown alone. */
  readonly partPath: PartPath
  /**
   * Absent when neither the slide nor its layout nor its master has one.
   */
  readonly background?: ComputedBackground
  /** In drawing order: the drawings of master and layout come first. */
  readonly elements: readonly ComputedElement[]
  /**
   * The slide's own setting as it was read; a layout or master shown alone leaves it out.
   */
  readonly showMasterShapes?: boolean
  readonly themePartPath?: PartPath
  /**
   * Drawings that come from layout or master are computed with the links of their own part, not
   * with this list.
   */
  readonly relationships: readonly ComputedRelationship[]
}

export type ComputedBackground = {
  /**
   * The layer that supplied the background, which need not be the slide: "master" when slide and
   * layout have none.
   */
  readonly sourceLayer: SourceLayer
  readonly source: Background
} & (
  | { readonly kind: "fill"; readonly fill: ComputedFill }
  | {
      /**
       * Points into the theme's fills instead of holding one, so both the colour and the fill may
       * be missing.
       */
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

/**
 * The type parameter ties `sourceNode` to the element's kind, so a narrowed element also gives the
 * right source type without a cast.
 */
interface ElementBase<Node extends ShapeNode> {
  readonly sourceLayer: SourceLayer
  /**
   * The part that the node stands in. Links in the source node have to be looked up from there.
   */
  readonly sourcePartPath: PartPath
  readonly sourceNode: Node
}

/**
 * Connectors and groups extend the plain base instead, so code that reads `placeholder` must
 * narrow the element first.
 */
interface PlaceholderElement<Node extends ShapeNode> extends ElementBase<Node> {
  readonly placeholder?: Placeholder
  readonly placeholderMatch?: PlaceholderMatch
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
  /**
   * Computed elements again, to any depth; a search through a slide has to descend here.
   */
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
  /**
   * Can have entries while `children` is empty, as for a drawing with too many shapes.
   */
  readonly diagnostics: readonly DiagramDiagnostic[]
}

export interface DiagramDiagnostic {
  readonly severity: "warning" | "error"
  readonly code: string
  readonly message: string
  /**
   * The part of the diagram's drawing, not the slide that shows it.
   */
  readonly sourcePartPath: PartPath
}

export interface ComputedRawElement extends PlaceholderElement<SourceRawNode> {
  readonly kind: "raw"
}
