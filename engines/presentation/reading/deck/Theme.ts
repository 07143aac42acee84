import type { ColorScheme, PartPath } from "../../../office-files/index.ts"
import type { SourceHandle } from "../origin/SourceHandle.ts"
import type { EffectList } from "../paint/EffectList.ts"
import type { SourceFill } from "../paint/SourceFill.ts"
import type { SourceLine } from "../paint/SourceLine.ts"

export interface Theme {
  readonly partPath: PartPath
  readonly name?: string
  readonly colorScheme?: ColorScheme
  readonly fontScheme?: FontScheme
  readonly formatScheme?: FormatScheme
  readonly handle: SourceHandle
}

/** Typefaces as written; one that is there may still be empty. */
export interface FontScheme {
  readonly name?: string
  readonly majorLatin?: string
  readonly minorLatin?: string
  readonly majorEastAsian?: string
  readonly minorEastAsian?: string
  readonly majorComplexScript?: string
  readonly minorComplexScript?: string
  readonly majorJapanese?: string
  readonly minorJapanese?: string
}

/** Style references name the entries by their place, so every list keeps it. */
export interface FormatScheme {
  readonly name?: string
  readonly fillStyles: readonly SourceFill[]
  readonly lineStyles: readonly SourceLine[]
  /** One entry for each effect style: an empty list where a style has effects that aren't modelled. */
  readonly effectStyles: readonly EffectList[]
  readonly backgroundFillStyles: readonly SourceFill[]
}
