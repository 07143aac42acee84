import type {
  BorderChoice,
  ColorChoice,
  DashChoice,
  FillChoice,
  PictureCrop,
  SlideBounds,
  SlidePoint,
  TableRegion,
  TextAlignChoice,
  TextFramePatch
} from "./choices.ts"
import type { SlideNumberPosition } from "./intents/slideIntents.ts"
import type { IntentOf } from "./PresentationIntent.ts"

// What the page knows of an open deck. Lengths are in slide units, sizes of fonts and lines in points.

export interface PresentationState {
  readonly slides: readonly SlideState[]
  readonly undo: boolean
  readonly redo: boolean
  /** Some embedded fonts allow showing and printing, but no editing. */
  readonly hasProtectedFonts: boolean
  /** Absent until somebody asks for what all slides have in common. */
  readonly deck?: DeckState
}

export interface DeckState {
  /** Null when slides differ. */
  readonly background: SlideBackground | null
  readonly title: TemplateTextStyle
  readonly body: TemplateTextStyle
  readonly slideNumbers: {
    readonly isShown: boolean
    readonly position: SlideNumberPosition
    readonly color: string
    readonly fontSize: number
  }
  /** Colours that follow the theme, in the order in which people choose them. */
  readonly themeColors: readonly ThemeColor[]
}

export interface ThemeColor {
  /** Such as "accent1". */
  readonly scheme: string
  /** Six hexadecimal digits. */
  readonly hex: string
}

export interface TemplateTextStyle {
  readonly color: string
  readonly fontSize: number
  readonly typeface: string
}

export type SlideBackground =
  | { readonly kind: "color"; readonly color: string }
  | { readonly kind: "image"; readonly crop: PictureCrop }
  | { readonly kind: "other" }

export interface SlideState {
  /** The path of its part, which it keeps as long as it lives. */
  readonly slideId: string
  /** Its number in the file's list of slides. */
  readonly pptxSlideId: number
  /** From 1 on. */
  readonly slideNumber: number
  readonly width: number
  readonly height: number
  readonly isHidden: boolean
  readonly background: SlideBackground
  readonly notes: string
  /** How many steps the show of this slide has. */
  readonly builds: number
  readonly transition: string | null
  /** In drawing order, groups before what is in them. */
  readonly elements: readonly ElementState[]
}

export interface ElementState {
  readonly elementId: string
  /** Finds the element's mark on the drawn slide. */
  readonly nodeId: string | null
  readonly kind: ElementKind
  /** Of the innermost group around it. */
  readonly groupId: string | null
  /** Null for what has no place, such as an empty group. */
  readonly bounds: SlideBounds | null
  /** In degrees. */
  readonly rotation: number
  readonly canTransform: boolean
  readonly shapeStyle?: ShapeStyleState
  readonly cornerRadius?: number
  /** Only empty placeholders have one. */
  readonly placeholderPrompt?: PlaceholderPrompt
  readonly textParagraphs: readonly ParagraphState[]
  readonly textFrame?: Required<TextFramePatch>
  /** Which text of the layout it takes its look from. Absent for what can't take another one's. */
  readonly textRole?: TextRole
  /** Where lines can be glued to it, in the order of their numbers. */
  readonly connectionSites?: readonly SlidePoint[]
  readonly lineEnds?: { readonly start: SlidePoint; readonly end: SlidePoint }
  readonly lineConnections?: {
    readonly start?: { readonly elementId: string; readonly siteIndex: number }
    readonly end?: { readonly elementId: string; readonly siteIndex: number }
  }
  readonly diagram?: DiagramPartState
  readonly table?: TableState
}

export type TextRole = IntentOf<"text.role">["role"]

/** What an empty placeholder asks for. */
export interface PlaceholderPrompt {
  readonly content:
    | "title"
    | "subTitle"
    | "text"
    | "picture"
    | "table"
    | "chart"
    | "diagram"
    | "media"
  /** The template's own words; null where it leaves them to the program. */
  readonly text: string | null
  /** Of what is written there. The typeface is the one that ships with the app and stands for the deck's. */
  readonly letters: Pick<TextFormatState, "bold" | "italic" | "typeface">
}

export type ElementKind =
  | "shape"
  | "image"
  | "connector"
  | "group"
  | "table"
  | "tableCell"
  | "chart"
  | "smartArt"
  | "other"

export interface ShapeStyleState {
  readonly fill: FillChoice | null
  readonly outline: FillChoice | null
  readonly outlineDash: DashChoice
  readonly outlineWidth: number
  /** Only lines have ends. */
  readonly arrows?: { readonly start: boolean; readonly end: boolean }
}

export interface ParagraphState {
  readonly target: { readonly elementId: string; readonly paragraphId: string }
  readonly text: string
  readonly align: TextAlignChoice
  readonly bulleted: boolean
  readonly runs: readonly RunState[]
  /** What is written there first will have it. Absent where there is a text. */
  readonly emptyFontSize?: number
}

export interface RunState {
  readonly text: string
  /** Where it begins in the paragraph's text. */
  readonly start: number
  /** As drawn, with all that it inherits. */
  readonly computed: TextFormatState
  /** It says what the slide's number is, or the date. */
  readonly isField?: boolean
}

export interface TextFormatState {
  readonly bold: boolean
  readonly italic: boolean
  readonly underline: boolean
  readonly color: ColorChoice | null
  readonly fontSize: number | null
  readonly typeface: string | null
}

export type DiagramPartState =
  | { readonly part: "node"; readonly diagramId: string }
  | {
      readonly part: "edge"
      readonly diagramId: string
      readonly ends: { readonly start: SlidePoint; readonly end: SlidePoint }
      readonly boxes: readonly [fromElementId: string, toElementId: string]
      readonly label: string | null
    }

/** As people see it: columns and lines count from the left, in tables that begin on the right, too. */
export interface TableState {
  readonly columns: readonly number[]
  /** As high as their texts need. */
  readonly rows: readonly number[]
  /** One more than there are tracks. Null where none is drawn, or several that differ. */
  readonly lines: {
    readonly columns: readonly (BorderChoice | null)[]
    readonly rows: readonly (BorderChoice | null)[]
  }
  readonly cells: readonly TableCellState[]
}

export interface TableCellState extends ElementState {
  readonly tableRegion: TableRegion
  /** Null for what is no single colour. */
  readonly fill: FillChoice | null
}
