/*
 * Resolves a text body so that its paragraphs and runs carry their final properties, with
 * inherited values filled in and colours and theme fonts resolved. Body properties are merged
 * apart from the text styles. The style chain becomes defaults for each level, which a paragraph
 * completes with its own and hands on to its runs. Inheritance comes before resolving, so an
 * inherited scheme colour goes through the context of this text. Paragraphs of a level share its
 * defaults, which must not change once they are built.
 */
import { resolveColor } from "../../colours/resolveColor.ts"
import type {
  ParagraphProperties,
  RunProperties,
  TextBody,
  TextBodyProperties,
  TextHyperlink,
  TextParagraph,
  TextRun,
  TextStyle
} from "../../text/TextBody.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import type {
  ComputedHyperlink,
  ComputedParagraph,
  ComputedParagraphProperties,
  ComputedRun,
  ComputedRunProperties,
  ComputedTextBody
} from "../ComputedText.ts"
import type { ComputeContext } from "../ComputedView.ts"
import { computeEffects } from "../paint/computeEffects.ts"
import { computeOutline } from "../paint/computeOutline.ts"
import { findRelationship } from "../relationships/resolveComputedRelationships.ts"
import { buildTextStyleChain } from "./buildTextStyleChain.ts"
import {
  mergeDefaultParagraphProperties,
  mergeDefaultRunProperties,
  type Mutable,
  pickBulletSize
} from "./mergeTextDefaults.ts"
import { mergeTextBodyProperties } from "./mergeTextBodyProperties.ts"
import { resolveThemeRunFonts, resolveThemeTypeface } from "./resolveThemeRunFonts.ts"

/** For the arguments see `buildTextStyleChain`. */
export function computeTextBody(
  context: ComputeContext,
  body: TextBody,
  inheritedBodies: readonly (TextBody | undefined)[] = [],
  placeholderType?: string,
  baseStyles?: readonly TextStyle[],
  fontReferenceStyle?: TextStyle
): ComputedTextBody {
  // Goes from the farthest body to the text's own, because `mergeTextBodyProperties` lets its
  // second argument win. With a layout and a master, the master's properties come first and the
  // text's last.
  const properties = [body, ...inheritedBodies].reduceRight<TextBodyProperties | undefined>(
    (merged, next) => mergeTextBodyProperties(merged, next?.properties),
    undefined
  )
  const levels = createLevels(
    buildTextStyleChain(
      context,
      body,
      inheritedBodies,
      placeholderType,
      baseStyles,
      fontReferenceStyle
    )
  )
  return withoutUndefined({
    properties,
    paragraphs: body.paragraphs.map((paragraph) => computeParagraph(context, paragraph, levels))
  })
}

/** What the style chain gives the paragraphs of one level. */
interface Level {
  /** The nearest first. */
  readonly inherited: readonly ParagraphProperties[]
  readonly runDefaults: RunProperties
}

/** Texts have few levels and many paragraphs. */
function createLevels(chain: readonly TextStyle[]): (level: number) => Level {
  const levels = new Map<number, Level>()
  return (index) => {
    let level = levels.get(index)
    if (!level) levels.set(index, (level = computeLevel(chain, index)))
    return level
  }
}

function computeLevel(chain: readonly TextStyle[], index: number): Level {
  // Each style gives its entry for the level and then its default paragraph before the next style
  // has a turn. So a near style's default goes before a farther style's entry for this very level.
  const inherited = chain
    .flatMap(({ levels, defaultParagraph }) => [levels[index], defaultParagraph])
    .filter((properties) => properties !== undefined)
  const runDefaults: Mutable<RunProperties> = {}
  for (const { defaultRunProperties } of inherited)
    if (defaultRunProperties) mergeDefaultRunProperties(runDefaults, defaultRunProperties)
  return { inherited, runDefaults }
}

function computeParagraph(
  context: ComputeContext,
  { properties, runs, endParagraphFontSize, handle }: TextParagraph,
  levelAt: (level: number) => Level
): ComputedParagraph {
  const { inherited, runDefaults } = levelAt(properties?.level ?? 0)
  const ownDefaults = properties?.defaultRunProperties
  // Without defaults of its own the paragraph uses the level's object itself; otherwise
  // `withDefaults` makes a new one.
  const defaults = ownDefaults ? withDefaults(ownDefaults, runDefaults) : runDefaults
  return withoutUndefined({
    properties: computeParagraphProperties(context, properties, inherited),
    runs: runs.map((run) => computeRun(context, run, defaults)),
    endParagraphFontSize: endParagraphFontSize ?? defaults.fontSize,
    handle
  })
}

function withDefaults(own: RunProperties | undefined, defaults: RunProperties): RunProperties {
  // A copy, since the merge writes into its first argument and `own` belongs to the source.
  const merged: Mutable<RunProperties> = { ...own }
  mergeDefaultRunProperties(merged, defaults)
  return merged
}

function computeParagraphProperties(
  context: ComputeContext,
  own: ParagraphProperties | undefined,
  inherited: readonly ParagraphProperties[]
): ComputedParagraphProperties {
  const merged: Mutable<ParagraphProperties> = { ...own }
  for (const properties of inherited) mergeDefaultParagraphProperties(merged, properties)
  // Both bullet sizes are taken out and chosen anew from the unmerged properties, because a
  // paragraph's own percent could otherwise end up beside inherited points. The run defaults go
  // too, as the runs receive them separately.
  const {
    bulletSizePts: _points,
    bulletSizePct: _percent,
    defaultRunProperties: _defaults,
    bulletColor,
    bulletFont,
    ...properties
  } = merged
  return withoutUndefined({
    ...properties,
    ...pickBulletSize(own, inherited),
    bulletFont: resolveThemeTypeface(context, bulletFont),
    bulletColor: bulletColor && resolveColor(context, bulletColor)
  })
}

function computeRun(
  context: ComputeContext,
  { text, fieldType, hyperlink, properties, handle }: TextRun,
  defaults: RunProperties
): ComputedRun {
  // The link look is laid over the run's own properties before the defaults fill the rest, so it
  // beats even a colour set on the run. A link that keeps its text colour gets neither colour nor
  // underline from it.
  const isLink = hyperlink !== undefined && !hyperlink.keepsTextColor
  return withoutUndefined({
    text: fieldType === "slidenum" ? slideNumberText(context) : text,
    fieldType,
    hyperlink: hyperlink && computeHyperlink(context, hyperlink),
    properties: computeRunProperties(
      context,
      withDefaults(isLink ? { ...properties, ...LINK_LOOK } : properties, defaults)
    ),
    handle
  })
}

/** Links look like this whatever colour their text was given. */
const LINK_LOOK: RunProperties = { color: { kind: "scheme", scheme: "hlink" }, underline: true }

function slideNumberText({ source, slideNumber }: ComputeContext): string {
  // Slides count from 1, so the third slide of a deck that starts at 5 shows 3 - 1 + 5 = 7. A
  // start of 0 is kept, and the first slide then shows 0.
  return String(slideNumber - 1 + (source.presentation.firstSlideNumber ?? 1))
}

function computeHyperlink(
  { relationships }: ComputeContext,
  hyperlink: TextHyperlink
): ComputedHyperlink {
  const { relationshipId = "" } = hyperlink
  const link = findRelationship(relationships, "hyperlink", relationshipId)
  // A link to a part of the package stays as it is; only a target without a part path becomes an
  // address.
  return link && link.targetPartPath === undefined
    ? { ...hyperlink, address: link.target }
    : hyperlink
}

function computeRunProperties(
  context: ComputeContext,
  properties: RunProperties
): ComputedRunProperties {
  const { color, highlight, underlineColor, outline, effects, ...others } = resolveThemeRunFonts(
    context,
    properties
  )
  return withoutUndefined({
    ...others,
    color: color && resolveColor(context, color),
    highlight: highlight && resolveColor(context, highlight),
    underlineColor: underlineColor && resolveColor(context, underlineColor),
    // Lines of text have no pictures, so no part is asked for one.
    outline: outline && computeOutline(context, outline, ""),
    effects: effects && computeEffects(context, effects)
  })
}
