import { MetafileConversionStore } from "../../base/MetafileConversionStore.ts"
import type { SlideGround } from "../markup/SlideGround.ts"
import type { FontMapping } from "./FontMapping.ts"
import type { FontUsageCollector } from "./FontUsage.ts"
import { DefaultTextMeasurer } from "./measuring/DefaultTextMeasurer.ts"
import { DEFAULT_FONT_MAPPING } from "./names/fontMappings.ts"
import type { ParsedFont } from "./ParsedFont.ts"
import type { TextMeasurer } from "./TextMeasurer.ts"
import type { TextPathFontResolver } from "./TextPathFontResolver.ts"
import { createWarningLogger, type WarningLogger } from "./WarningLogger.ts"

/** What one rendering of one deck carries along. */
export interface RendererContext {
  readonly textMeasurer: TextMeasurer
  /** Null when no font files are there. */
  readonly textPathFontResolver: TextPathFontResolver | null
  readonly defaultFont: ParsedFont | null
  readonly fontMapping: FontMapping
  /** Null when nobody wants to know which characters were drawn. */
  readonly fontUsageCollector: FontUsageCollector | null
  /** The theme's Japanese fonts. */
  readonly scriptFonts: ScriptFonts
  readonly warningLogger: WarningLogger
  /** Fonts that were reported missing. */
  readonly fontWarningCache: Set<string>
  readonly metafileConversions: MetafileConversionStore
  readonly metafileInsertionState: { nextId: number }
  /** Absent when an element is drawn without its slide. */
  readonly ground?: SlideGround
  /** For editors: each paragraph is drawn in a group of its own, and each text says where it comes from. */
  readonly marksTexts?: true
}

export interface ScriptFonts {
  readonly majorJpan: string | null
  readonly minorJpan: string | null
}

type Overrides = {
  readonly [Field in keyof RendererContext]?: RendererContext[Field] | null | undefined
}

export function createRendererContext(overrides: Overrides = {}): RendererContext {
  return {
    textMeasurer: overrides.textMeasurer ?? new DefaultTextMeasurer(),
    textPathFontResolver: overrides.textPathFontResolver ?? null,
    defaultFont: overrides.defaultFont ?? null,
    fontMapping: overrides.fontMapping ?? { ...DEFAULT_FONT_MAPPING },
    fontUsageCollector: overrides.fontUsageCollector ?? null,
    scriptFonts: overrides.scriptFonts ?? { majorJpan: null, minorJpan: null },
    warningLogger: overrides.warningLogger ?? createWarningLogger("off"),
    fontWarningCache: overrides.fontWarningCache ?? new Set(),
    metafileConversions: overrides.metafileConversions ?? new MetafileConversionStore(),
    metafileInsertionState: overrides.metafileInsertionState ?? { nextId: 0 },
    ...(overrides.marksTexts && { marksTexts: true })
  }
}
