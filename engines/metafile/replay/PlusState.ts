import type { ClipRegion } from "../geometry/ClipRegion.ts"
import type { Matrix, Point } from "../geometry/Matrix.ts"
import type { ImageEffect } from "../plus-images/effects/parseImageEffect.ts"
import type { ContinuationAccumulator } from "../plus-objects/feedEmfPlusObjectRecord.ts"
import type { PlusBrush } from "../plus-objects/PlusBrush.ts"
import type { PlusFont, PlusStringFormat } from "../plus-objects/PlusFont.ts"
import type { CachedImage, PlusImage, PlusImageAttributes } from "../plus-objects/PlusImage.ts"
import type { PlusPath } from "../plus-objects/PlusPath.ts"
import type { PlusPen } from "../plus-objects/PlusPen.ts"
import type { PlusRegion } from "../plus-objects/PlusRegion.ts"

export type PlusObject =
  | PlusPath
  | PlusBrush
  | PlusPen
  | PlusRegion
  | PlusFont
  | PlusStringFormat
  | PlusImage
  | PlusImageAttributes

/** The EMF+ half of a replay context. */
export interface PlusState {
  worldTransform: Matrix
  pageUnit: number
  pageScale: number
  antiAlias: boolean
  interpolationMode?: number | undefined
  pixelOffsetMode?: number | undefined
  textRenderingHint?: number | undefined
  /** Saves and containers, oldest first, and where each id of the records stands among them. */
  readonly saveStack: SavedPlusState[]
  readonly saveIdMap: Map<number, number>
  /** By object id, 0 to 255. */
  readonly objectTable: Map<number, PlusObject>
  readonly imageCache: Map<number, CachedImage>
  readonly plusObjects: ContinuationAccumulator
  ext?: PlusExtension
}

export interface PlusExtension {
  /** Applied after the page transform inside a container. */
  containerTransform?: Matrix | undefined
  containerClip?: ClipRegion | null | undefined
  tsDevice?: Matrix | undefined
  tsClip?: ClipRegion | null | undefined
  /** 1 replaces what is below instead of covering it. */
  compositingMode?: number | undefined
  compositingQuality?: number | undefined
  textContrast?: number | undefined
  renderingOrigin?: Point | undefined
  /** Both survive a restore. */
  multiFormatSkip?: boolean | undefined
  pendingEffect?: ImageEffect | undefined
}

export interface SavedPlusState {
  readonly worldTransform: Matrix
  readonly clipRegion: ClipRegion | null
  readonly antiAlias: boolean
  readonly interpolationMode: number | undefined
  readonly pixelOffsetMode: number | undefined
  readonly textRenderingHint: number | undefined
  readonly pageUnit: number
  readonly pageScale: number
  readonly ext: PlusExtension
}
