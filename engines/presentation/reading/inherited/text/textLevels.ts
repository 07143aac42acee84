import { createChainMemo, type Mutable } from "../../../../office-files/index.ts"
import type { ParagraphProperties, RunProperties, TextStyle } from "../../text/TextBody.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type { ComputedParagraphProperties, ComputedRunProperties } from "../ComputedText.ts"
import { computeParagraphProperties, computeRunProperties } from "./computeTextProperties.ts"
import { mergeDefaultParagraphProperties, mergeDefaultRunProperties } from "./mergeTextDefaults.ts"

/** What a chain of styles gives the paragraphs of one level. */
export interface TextLevel {
  /** The nearest first. */
  readonly inherited: readonly ParagraphProperties[]
  /** Of a paragraph that says nothing itself. */
  readonly paragraph: ComputedParagraphProperties
  /** Of a run that says nothing itself. */
  readonly run: ComputedRunProperties
  /** Of runs that say nothing but their language, by that. */
  readonly runsByLanguage: Map<string, ComputedRunProperties>
}

/** A deck has thousands of texts, but hardly more chains than it has placeholders in its layouts. */
const rememberedLevels = createChainMemo(() => new Map<number, TextLevel>())

/** For texts without a theme. */
const NO_THEME = {}

/** `chain` begins with the nearest style. */
export function textLevelsOf(
  context: ComputeContext,
  chain: readonly TextStyle[]
): (level: number) => TextLevel {
  const { colorMap, theme = NO_THEME } = context
  const keys = [colorMap, theme, ...chain]
  if (!isSameList(lastLevels.keys, keys)) lastLevels = { keys, levels: rememberedLevels(keys) }
  const { levels } = lastLevels
  return (index) => {
    let level = levels.get(index)
    if (!level) levels.set(index, (level = computeLevel(context, chain, index)))
    return level
  }
}

/** Texts that follow each other mostly have the same chain. */
let lastLevels: {
  readonly keys: readonly object[]
  readonly levels: Map<number, TextLevel>
} = { keys: [], levels: new Map() }

function isSameList(list: readonly object[], other: readonly object[]): boolean {
  if (list.length !== other.length) return false
  for (let at = 0; at < list.length; at++) if (list[at] !== other[at]) return false
  return true
}

function computeLevel(
  context: ComputeContext,
  chain: readonly TextStyle[],
  index: number
): TextLevel {
  const inherited = chain
    .flatMap(({ levels, defaultParagraph }) => [levels[index], defaultParagraph])
    .filter((properties) => properties !== undefined)
  const paragraph: Mutable<ParagraphProperties> = {}
  const run: Mutable<RunProperties> = {}
  for (const properties of inherited) {
    mergeDefaultParagraphProperties(paragraph, properties)
    if (properties.defaultRunProperties)
      mergeDefaultRunProperties(run, properties.defaultRunProperties)
  }
  return {
    inherited,
    paragraph: computeParagraphProperties(context, paragraph, {}, inherited),
    run: computeRunProperties(context, run, {}),
    runsByLanguage: new Map()
  }
}
