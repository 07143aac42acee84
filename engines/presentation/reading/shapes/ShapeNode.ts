import type { Emu, SourceColor } from "../../../office-files/index.ts"
import type { CustomTextRect, GeometryPath } from "../geometry/GeometryPath.ts"
import type { RawSidecar } from "../origin/RawSidecar.ts"
import type { SourceHandle } from "../origin/SourceHandle.ts"
import type { BlipEffects } from "../paint/BlipEffects.ts"
import type { EffectList } from "../paint/EffectList.ts"
import type { ImageCrop, ImageFillTile, SourceFill, StretchRectangle } from "../paint/SourceFill.ts"
import type { SourceLine } from "../paint/SourceLine.ts"
import type { SourceTransform } from "../paint/SourceTransform.ts"
import type { TextBody } from "../text/TextBody.ts"

/** One drawing of a slide, layout, master or group. */
export type ShapeNode =
  | SourceShape
  | SourceImage
  | SourceConnector
  | SourceGroup
  | SourceTable
  | SourceChart
  | SourceSmartArt
  | SourceRawNode

interface NodeBase {
  readonly handle?: SourceHandle
  readonly nodeId?: string
  readonly name?: string
  /** Its author took it out of sight. */
  readonly isHidden?: true
  /** Children that have no record, and the whole "mc:AlternateContent" for a node taken out of one. */
  readonly rawSidecars?: readonly RawSidecar[]
}

export interface SourceShape extends NodeBase {
  readonly kind: "shape"
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  readonly fill?: SourceFill
  readonly outline?: SourceLine
  readonly effects?: EffectList
  readonly style?: ShapeStyle
  readonly textBody?: TextBody
  readonly placeholder?: Placeholder
}

export interface SourceImage extends NodeBase {
  readonly kind: "image"
  readonly blipRelationshipId?: string
  readonly svgBlipRelationshipId?: string
  /** How the picture fills its box; absent when the file says neither or says it twice. */
  readonly blipFillMode?: "stretch" | "tile"
  readonly crop?: ImageCrop
  readonly stretch?: StretchRectangle
  readonly tile?: ImageFillTile
  readonly blipEffects?: BlipEffects
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  /** Behind the picture, seen where it is transparent. */
  readonly fill?: SourceFill
  readonly outline?: SourceLine
  readonly effects?: EffectList
  readonly style?: ShapeStyle
  readonly placeholder?: Placeholder
}

export interface SourceConnector extends NodeBase {
  readonly kind: "connector"
  readonly transform?: SourceTransform
  readonly geometry?: SourceGeometry
  readonly outline?: SourceLine
  readonly effects?: EffectList
  readonly style?: ShapeStyle
  readonly connection?: Connection
}

export interface SourceGroup extends NodeBase {
  readonly kind: "group"
  readonly children: readonly ShapeNode[]
  readonly transform?: SourceTransform
  readonly childTransform?: ChildTransform
  readonly fill?: SourceFill
  readonly effects?: EffectList
}

export interface SourceTable extends NodeBase {
  readonly kind: "table"
  readonly table: TableData
  readonly transform?: SourceTransform
  readonly placeholder?: Placeholder
}

export interface SourceChart extends NodeBase {
  readonly kind: "chart"
  readonly chartRelationshipId: string
  readonly transform?: SourceTransform
  readonly placeholder?: Placeholder
}

export interface SourceSmartArt extends NodeBase {
  readonly kind: "smartArt"
  readonly dataRelationshipId: string
  readonly transform?: SourceTransform
  readonly placeholder?: Placeholder
}

/** A drawing that no reader has a record for, kept whole. */
export interface SourceRawNode extends NodeBase {
  readonly kind: "raw"
  readonly raw: RawSidecar
  readonly placeholder?: Placeholder
}

/** An empty record still marks a placeholder. */
export interface Placeholder {
  /** As written, such as "ctrTitle". */
  readonly type?: string
  readonly index?: number
  readonly orientation?: string
  readonly size?: string
  readonly hasCustomPrompt?: boolean
}

export type SourceGeometry = PresetGeometry | CustomGeometry

export interface PresetGeometry {
  readonly preset: string
  /** By guide name; never an empty map. */
  readonly adjustValues?: Readonly<Record<string, number>>
}

export interface CustomGeometry {
  readonly kind: "custom"
  readonly paths: readonly GeometryPath[]
  readonly textRect?: CustomTextRect
}

/** The space in which a group's children have their places. */
export interface ChildTransform {
  readonly offsetX: Emu
  readonly offsetY: Emu
  readonly width: Emu
  readonly height: Emu
}

export interface Connection {
  readonly start?: ConnectionEnd
  readonly end?: ConnectionEnd
}

export interface ConnectionEnd {
  readonly shapeId: string
  readonly connectionSiteIndex: number
}

/** What a shape takes from the theme where it says nothing of its own. */
export interface ShapeStyle {
  readonly fillRef?: StyleReference
  readonly lineRef?: StyleReference
  readonly effectRef?: StyleReference
  readonly fontRef?: FontReference
}

export interface StyleReference {
  /** The entry of the theme's list, from 1 on; 0 takes nothing. */
  readonly index: number
  /** Stands for "phClr" in the entry. */
  readonly color?: SourceColor
}

export interface FontReference {
  /** "major", "minor" or "none". */
  readonly font: string
  readonly color?: SourceColor
}

export interface TableData {
  readonly tableStyleId?: string
  readonly styleOptions?: TableStyleOptions
  readonly columns: readonly TableColumn[]
  readonly rows: readonly TableRow[]
}

/** The parts of the table's style that are switched on; only those are present. */
export interface TableStyleOptions {
  readonly firstRow?: boolean
  readonly lastRow?: boolean
  readonly firstColumn?: boolean
  readonly lastColumn?: boolean
  readonly bandedRows?: boolean
  readonly bandedColumns?: boolean
  readonly rightToLeft?: boolean
}

export interface TableColumn {
  readonly width: Emu
}

export interface TableRow {
  readonly height: Emu
  /** One for each column, covered ones included. */
  readonly cells: readonly TableCell[]
}

export interface TableCell {
  readonly gridSpan?: number
  readonly rowSpan?: number
  /** Covered by the cell to the left. */
  readonly hMerge?: boolean
  /** Covered by the cell above. */
  readonly vMerge?: boolean
  readonly marginLeft?: Emu
  readonly marginRight?: Emu
  readonly marginTop?: Emu
  readonly marginBottom?: Emu
  readonly borders?: CellBorders
  readonly fill?: SourceFill
  /** With the cell's own anchor and direction of text among its properties. */
  readonly textBody?: TextBody
  readonly rawSidecars?: readonly RawSidecar[]
}

export type TableSide = "top" | "bottom" | "left" | "right"

export type CellBorders = { readonly [side in TableSide]?: SourceLine }
