import type { Emu } from "../../../office-files/index.ts"
import type { CustomTextRect, GeometryPath } from "../../reading/geometry/GeometryPath.ts"
import type { TableBorders, TableBorderSegments } from "../../reading/tables/ComputedTable.ts"
import type { RendererChart } from "./RendererChart.ts"
import type {
  ImageSize,
  RendererBlipEffects,
  RendererCrop,
  RendererEffects,
  RendererFill,
  RendererOutline,
  RendererPicture,
  RendererTile
} from "./RendererPaint.ts"
import type { RendererTextBody } from "./RendererText.ts"

/**
 * A slide that is ready to be drawn. Nothing that draws looks back at the file: all is inherited, resolved
 * and filled with its defaults. Lengths are EMU and angles degrees, clockwise.
 *
 * A field is absent when it has no value, but null where its type says so.
 */
export interface RendererSlide {
  /** The place in the deck, from 1 on. */
  readonly slideNumber: number
  readonly background: RendererBackground | null
  /** In drawing order: the last one lies on top. */
  readonly elements: readonly RendererElement[]
  readonly showMasterSp?: boolean
}

export interface RendererBackground {
  readonly fill: RendererFill | null
}

export type RendererElement =
  | RendererShape
  | RendererImage
  | RendererConnector
  | RendererGroup
  | RendererTable
  | RendererChartElement

interface ElementBase {
  readonly transform: RendererTransform
  /** The name that the shape has in the file. */
  readonly altText?: string
  /** The id that the shape has in its part. */
  readonly sourceNodeId?: string
  /** By which an editor finds what was drawn. Layouts and diagrams use the same ids, so their shapes have none. */
  readonly elementId?: string
}

export interface RendererTransform {
  /** Of the top left corner before the turn, in the space of the slide or of the group around. */
  readonly offsetX: Emu
  readonly offsetY: Emu
  readonly extentWidth: Emu
  readonly extentHeight: Emu
  /** About the centre. */
  readonly rotation: number
  readonly flipH: boolean
  readonly flipV: boolean
}

export interface RendererShape extends ElementBase {
  readonly type: "shape"
  readonly geometry: RendererGeometry
  readonly fill: RendererFill
  readonly outline: RendererOutline | null
  readonly effects: RendererEffects | null
  readonly textBody?: RendererTextBody
}

export interface RendererImage extends ElementBase, RendererPicture {
  readonly type: "image"
  /** Cuts the picture; absent for the whole rectangle. */
  readonly geometry?: RendererGeometry
  /** Behind the picture. */
  readonly fill?: RendererFill
  readonly outline?: RendererOutline
  readonly effects: RendererEffects | null
  readonly blipEffects?: RendererBlipEffects
  readonly crop?: RendererCrop
  /** Where the cropped picture lies in its box, as insets in fractions of the box. */
  readonly stretch?: RendererCrop
  readonly tile?: RendererTile
  /** The picture's own size. Only tiled pictures have it. */
  readonly imageSize?: ImageSize
}

export interface RendererConnector extends ElementBase {
  readonly type: "connector"
  readonly geometry: RendererGeometry
  readonly outline: RendererOutline | null
  readonly effects: RendererEffects | null
}

export interface RendererGroup extends ElementBase {
  readonly type: "group"
  /** The space in which the children have their places; it is mapped onto `transform`. */
  readonly childTransform: RendererTransform
  readonly children: readonly RendererElement[]
  readonly effects: RendererEffects | null
}

export interface RendererTable extends ElementBase {
  readonly type: "table"
  readonly columns: readonly { readonly width: Emu }[]
  readonly rows: readonly RendererTableRow[]
  /** The first column stands on the right. */
  readonly rightToLeft?: boolean
}

export interface RendererTableRow {
  /** At least; the text may need more. */
  readonly height: Emu
  /** One for each column, covered ones included. */
  readonly cells: readonly RendererTableCell[]
}

export interface RendererTableCell {
  readonly textBody?: RendererTextBody
  readonly gridSpan?: number
  readonly rowSpan?: number
  /** Covered by the cell to the left or above. */
  readonly hMerge?: boolean
  readonly vMerge?: boolean
  readonly fill?: RendererFill
  readonly borders?: TableBorders<RendererOutline>
  /** Of the table's style, where a neighbour's own border takes a part of the side. */
  readonly borderSegments?: TableBorderSegments<RendererOutline>
}

export interface RendererChartElement extends ElementBase {
  readonly type: "chart"
  readonly chart: RendererChart
  /** Behind the chart, in place of the one colour that its area has. */
  readonly fill?: RendererFill
}

export type RendererGeometry = RendererPresetGeometry | RendererCustomGeometry

export interface RendererPresetGeometry {
  readonly type: "preset"
  /** Such as "roundRect". */
  readonly preset: string
  readonly adjustValues: Readonly<Record<string, number>>
}

export interface RendererCustomGeometry {
  readonly type: "custom"
  readonly paths: readonly GeometryPath[]
  readonly textRect?: CustomTextRect
}
