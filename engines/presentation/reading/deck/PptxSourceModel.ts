import type { ColorMap, Emu, PackageGraph, PartPath } from "../../../office-files/index.ts"
import type { SlideBuild } from "../builds/SlideBuild.ts"
import type { SlideTransition } from "../builds/SlideTransition.ts"
import type { RawSidecar } from "../origin/RawSidecar.ts"
import type { SourceDiagnostic } from "../origin/SourceDiagnostic.ts"
import type { SourceHandle } from "../origin/SourceHandle.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import type { TextStyle } from "../text/TextBody.ts"
import type { Background } from "./Background.ts"
import type { Theme } from "./Theme.ts"

/**
 * A deck as its file says it, with nothing inherited and no colour resolved.
 *
 * It is a value: an edit makes a new model that shares every record, list and byte array it didn't change.
 * Caches are keyed by these objects, so nobody may change one in place.
 */
export interface PptxSourceModel {
  readonly presentation: Presentation
  readonly slides: readonly Slide[]
  readonly slideLayouts: readonly SlideLayout[]
  readonly slideMasters: readonly SlideMaster[]
  readonly themes: readonly Theme[]
  readonly packageGraph: PackageGraph
  readonly diagnostics: readonly SourceDiagnostic[]
}

export interface Presentation {
  readonly partPath: PartPath
  readonly slideSize?: SlideSize
  /** What the first slide is numbered with where slides show their number; 1 when absent. */
  readonly firstSlideNumber?: number
  /** In the order of the show: slide number 1 is the first entry, also when its part is missing. */
  readonly slidePartPaths: readonly PartPath[]
  /** What the file numbers them with, in the same order. */
  readonly slideIds: readonly number[]
  readonly defaultTextStyle?: TextStyle
  readonly handle: SourceHandle
  readonly rawSidecars?: readonly RawSidecar[]
}

export interface SlideSize {
  readonly width: Emu
  readonly height: Emu
}

/** What slides, layouts and masters have in common. */
interface DrawingPart {
  readonly partPath: PartPath
  readonly handle: SourceHandle
  /** In drawing order: the last one lies on top. */
  readonly shapes: readonly ShapeNode[]
  readonly background?: Background
  readonly rawSidecars?: readonly RawSidecar[]
}

export interface Slide extends DrawingPart {
  /** "" when the slide names no layout. */
  readonly layoutPartPath: PartPath
  /** The names that are mapped anew; absent when the master's map stays. */
  readonly colorMapOverride?: ColorMap
  readonly builds?: readonly SlideBuild[]
  readonly transition?: SlideTransition
  /** Whether the drawings of layout and master show; absent means they do. */
  readonly showMasterShapes?: boolean
  /** Left out of the show. */
  readonly isHidden?: true
}

export interface SlideLayout extends DrawingPart {
  readonly name?: string
  /** As written, such as "titleOnly". */
  readonly type?: string
  /** "" when the layout names no master. */
  readonly masterPartPath: PartPath
  /** The names that are mapped anew; absent when the master's map stays. */
  readonly colorMapOverride?: ColorMap
  /** Whether the master's drawings show; absent means they do. */
  readonly showMasterShapes?: boolean
}

export interface SlideMaster extends DrawingPart {
  readonly name?: string
  readonly themePartPath?: PartPath
  readonly layoutPartPaths: readonly PartPath[]
  readonly colorMap?: ColorMap
  readonly txStyles?: MasterTextStyles
}

export interface MasterTextStyles {
  readonly titleStyle?: TextStyle
  readonly bodyStyle?: TextStyle
  readonly otherStyle?: TextStyle
}
