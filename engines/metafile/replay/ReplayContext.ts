import type { GdiFontCollection } from "../fonts/GdiFontCollection.ts"
import type { ClipRegion } from "../geometry/ClipRegion.ts"
import { IDENTITY, type Matrix, type Point } from "../geometry/Matrix.ts"
import type { PathCommand } from "../geometry/pathCommands.ts"
import type { FigureTarget } from "../geometry/PathTarget.ts"
import { createContinuationAccumulator } from "../plus-objects/feedEmfPlusObjectRecord.ts"
import type { PlusImage } from "../plus-objects/PlusImage.ts"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { ConversionBudget } from "./ConversionBudget.ts"
import { defaultState, type DcState } from "./DcState.ts"
import type { DecodedImages } from "./DecodedImages.ts"
import type { DeferredImage } from "./DeferredImage.ts"
import type { GdiObject } from "./GdiObject.ts"
import { defaultMapping, type MappingInForce, type MappingRecord } from "./mapping.ts"
import type { PlusState } from "./PlusState.ts"
import type { RasterLayer } from "./RasterLayer.ts"

/** All that one replay of one picture knows. Every record handler gets it first. */
export interface ReplayContext extends MappingInForce, PlusState {
  readonly ctx: DrawingSurface
  readonly canvasW: number
  readonly canvasH: number
  readonly bounds: Bounds
  /** Surface pixels a unit of the bounds. */
  readonly sx: number
  readonly sy: number
  /** Surface pixels a device pixel, for the page transform of EMF+. */
  readonly dpiScale: number
  /** Places an EMF+ picture inside another one, after everything else. */
  readonly baseTransform?: Matrix | undefined
  readonly budget: ConversionBudget
  readonly deferredImages: DeferredImage[]
  readonly decodedImages: DecodedImages
  /** For the pictures inside this one. */
  readonly options: ReplayOptions

  /** The record being played, from its type on. */
  view: DataView

  mapping: MappingRecord
  state: DcState
  readonly stateStack: SavedDc[]
  /** Objects that the records of an EMF made, by their index. */
  readonly gdiObjects: Map<number, GdiObject>
  clipRegion: ClipRegion | null
  /** How many save levels of the surface the clip holds: 0 or 1. */
  clipSaveDepth: number
  /** The region in that level. */
  clipHeld: ClipRegion | null
  /** False while EMF+ records draw the picture: the GDI records beside them are its copy. */
  gdiDrawing: boolean
  /** Whether GDI records may draw at all. */
  readonly drawsGdi: boolean

  /** A dashed line that the next records may continue. */
  openLine: OpenLine | null
  inPath: boolean
  pathCmds: PathCommand[]

  /** False paints GDI's own aliased pixels. */
  readonly gdiAntialias?: boolean | undefined
  /** Undecided until the first drawing, null where none can be made. */
  rasterLayer?: RasterLayer | null
  readonly fonts?: GdiFontCollection | undefined
}

/** Right and bottom are the first units outside. */
export interface Bounds {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** Begins at a logical point; its pieces add themselves to a target. */
export interface OpenLine {
  readonly from: Point
  readonly pieces: ((target: FigureTarget, map: (x: number, y: number) => Point) => void)[]
}

export interface SavedDc {
  readonly state: DcState
  readonly mapping: MappingRecord
  readonly inForce: MappingInForce
  readonly clipRegion: ClipRegion | null
}

/** What the entry points pass on to a replay, and a replay to the pictures inside its picture. */
export interface ReplayOptions {
  readonly budget?: ConversionBudget
  readonly maxRecords?: number | undefined
  readonly gdiAntialias?: boolean | undefined
  readonly fonts?: GdiFontCollection | undefined
  readonly fontFamilyMap?: Readonly<Record<string, string>> | undefined
  readonly plusBaseTransform?: Matrix | undefined
  /** False leaves the GDI drawing records undrawn, so that only EMF+ shows. */
  readonly gdiDrawing?: boolean | undefined
  /** Without it, pictures inside the picture stay away. */
  readonly drawNestedMetafile?: DrawNestedMetafile | undefined
  readonly recursionDepth?: number | undefined
  readonly decodedImages?: DecodedImages | undefined
  /** Where a WMF inside another picture begins on the surface. */
  readonly placement?: Point | undefined
  /** Of the whole picture. */
  readonly byteLength?: number | undefined
}

/** So many pictures may stand inside each other. */
export const MAX_NESTING = 4

/** Plays a metafile inside the picture, cut to its source rectangle. */
export type DrawNestedMetafile = (
  rCtx: ReplayContext,
  image: PlusImage,
  source: Readonly<Record<"x" | "y" | "w" | "h", number>>,
  toDevice: Matrix
) => void

export interface ReplayResult {
  readonly deferredImages: readonly DeferredImage[]
}

export function createReplayContext(
  ctx: DrawingSurface,
  bounds: Bounds,
  canvasW: number,
  canvasH: number,
  dpiScale: number,
  options: ReplayOptions,
  deviceDpi?: Point
): ReplayContext {
  const state = defaultState()
  if (options.fontFamilyMap) state.fontFamilyMap = options.fontFamilyMap
  return {
    ctx,
    canvasW,
    canvasH,
    bounds,
    sx: canvasW / (bounds.right - bounds.left),
    sy: canvasH / (bounds.bottom - bounds.top),
    dpiScale,
    baseTransform: options.plusBaseTransform,
    budget: options.budget ?? new ConversionBudget(),
    deferredImages: [],
    decodedImages: options.decodedImages ?? { pictures: new Map(), nested: new Map() },
    options,
    view: new DataView(new ArrayBuffer(0)),

    useMappingMode: false,
    windowOrg: { x: 0, y: 0 },
    windowExt: { cx: 1, cy: 1 },
    viewportOrg: { x: 0, y: 0 },
    viewportExt: { cx: 1, cy: 1 },
    deviceToCanvas: true,
    wmfLayoutRtl: false,
    mapping: defaultMapping(deviceDpi),

    state,
    stateStack: [],
    gdiObjects: new Map(),
    clipRegion: null,
    clipSaveDepth: 0,
    clipHeld: null,
    gdiDrawing: options.gdiDrawing !== false,
    drawsGdi: options.gdiDrawing !== false,

    openLine: null,
    inPath: false,
    pathCmds: [],

    gdiAntialias: options.gdiAntialias,
    fonts: options.fonts,

    worldTransform: IDENTITY,
    pageUnit: 2,
    pageScale: 1,
    antiAlias: false,
    saveStack: [],
    saveIdMap: new Map(),
    objectTable: new Map(),
    imageCache: new Map(),
    plusObjects: createContinuationAccumulator(options.byteLength ?? 0)
  }
}
