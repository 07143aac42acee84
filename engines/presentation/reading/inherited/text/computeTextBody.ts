/*
 * Computes a text so that each paragraph and run carries the properties it ends up with. The
 * body's properties are laid over the inherited ones, and the chain of styles gives the defaults
 * for each level. A paragraph's own defaults go over those of its level, and each run goes over
 * the outcome. Paragraphs and runs that add nothing share the records of their level, so nobody
 * may change a result in place.
 */
import type { Mutable } from "../../../../office-files/index.ts"
import { slideNumberText } from "../../deck/slideNumberText.ts"
import type {
  RunProperties,
  TextBody,
  TextBodyProperties,
  TextHyperlink,
  TextParagraph,
  TextRun,
  TextStyle
} from "../../text/TextBody.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import type {
  ComputedHyperlink,
  ComputedParagraph,
  ComputedParagraphProperties,
  ComputedRun,
  ComputedRunProperties,
  ComputedTextBody
} from "../ComputedText.ts"
import { findRelationship } from "../relationships/resolveComputedRelationships.ts"
import { buildTextStyleChain } from "./buildTextStyleChain.ts"
import { computeParagraphProperties, computeRunProperties } from "./computeTextProperties.ts"
import { mergeTextBodyProperties } from "./mergeTextBodyProperties.ts"
import { type TextLevel, textLevelsOf } from "./textLevels.ts"

/** For the arguments see `buildTextStyleChain`. */
export function computeTextBody(
  context: ComputeContext,
  body: TextBody,
  inheritedBodies: readonly (TextBody | undefined)[] = [],
  placeholderType?: string,
  baseStyles?: readonly TextStyle[],
  fontReferenceStyle?: TextStyle
): ComputedTextBody {
  // The nearest body comes first in the list, so the merge starts from the end and lays each
  // nearer one over what is there.
  const inheritedProperties = inheritedBodies.reduceRight<TextBodyProperties | undefined>(
    (merged, next) => mergeTextBodyProperties(merged, next?.properties),
    undefined
  )
  const properties = mergeTextBodyProperties(inheritedProperties, body.properties)
  const chain = buildTextStyleChain(
    context,
    body,
    inheritedBodies,
    placeholderType,
    baseStyles,
    fontReferenceStyle
  )
  const levelAt = textLevelsOf(context, chain)
  const paragraphs = body.paragraphs.map((paragraph) =>
    computeParagraph(context, paragraph, levelAt(paragraph.properties?.level ?? 0))
  )
  return properties ? { properties, paragraphs } : { paragraphs }
}

function computeParagraph(
  context: ComputeContext,
  { properties, runs, endParagraphFontSize, handle }: TextParagraph,
  level: TextLevel
): ComputedParagraph {
  // Runs, the paragraph mark and the bullet all start from this level, not from the one passed in,
  // or they would miss the paragraph's own defaults.
  const ownLevel = withOwnDefaults(context, level, properties?.defaultRunProperties)
  const computed = properties
    ? computeParagraphProperties(context, properties, level.paragraph, level.inherited)
    : level.paragraph
  const paragraph: Mutable<ComputedParagraph> = {
    properties: colorBulletOfLink(context, computed, runs, ownLevel),
    runs: runs.map((run) => computeRun(context, run, ownLevel))
  }
  const markSize = endParagraphFontSize ?? ownLevel.run.fontSize
  if (markSize !== undefined) paragraph.endParagraphFontSize = markSize
  // With no run to carry them, the properties that text here would have are kept on the paragraph.
  if (runs.length === 0) paragraph.emptyProperties = ownLevel.run
  if (handle) paragraph.handle = handle
  return paragraph
}

/** A bullet has the colour that its text would have without a link. */
function colorBulletOfLink(
  context: ComputeContext,
  properties: ComputedParagraphProperties,
  runs: readonly TextRun[],
  level: TextLevel
): ComputedParagraphProperties {
  // A bullet colour that is already there, own or inherited, stays.
  if (!properties.bullet || properties.bulletColor) return properties
  // Empty runs are passed over; the first one with text decides, even if links follow later in the
  // paragraph.
  const first = runs.find(({ text }) => text !== "")
  if (!first || !looksLikeLink(first)) return properties
  // Computed as if the run were no link: a red run that links gives a red bullet, though its text
  // gets the link's colour.
  const { color } = computeOwnRunProperties(context, first.properties, level)
  return color ? { ...properties, bulletColor: color } : properties
}

function looksLikeLink({ hyperlink }: TextRun): boolean {
  return hyperlink !== undefined && !hyperlink.keepsTextColor
}

function withOwnDefaults(
  context: ComputeContext,
  level: TextLevel,
  defaults: RunProperties | undefined
): TextLevel {
  if (!defaults) return level
  // The language among these defaults is left out, so runs keep the one that the level has.
  const { language: _, ...own } = defaults
  // The map has to start empty: its records are copies of the level's run, and the old ones would
  // lack these defaults.
  return {
    ...level,
    run: computeRunProperties(context, own, level.run),
    runsByLanguage: new Map()
  }
}

function computeRun(context: ComputeContext, run: TextRun, level: TextLevel): ComputedRun {
  const { text, fieldType, hyperlink, properties, handle } = run
  // The link's look is spread last, so its colour and underline win, while the run keeps its own
  // size and fonts.
  const computed: Mutable<ComputedRun> = {
    text: fieldType === "slidenum" ? slideNumberText(context.source, context.slideNumber) : text,
    properties: looksLikeLink(run)
      ? computeRunProperties(context, { ...properties, ...LINK_LOOK }, level.run)
      : computeOwnRunProperties(context, properties, level)
  }
  if (fieldType !== undefined) computed.fieldType = fieldType
  if (hyperlink) computed.hyperlink = computeHyperlink(context, hyperlink)
  if (handle) computed.handle = handle
  return computed
}

/** Links look like this whatever colour their text was given. */
const LINK_LOOK: RunProperties = { color: { kind: "scheme", scheme: "hlink" }, underline: true }

/** Most runs say nothing but their language, and share one record. */
function computeOwnRunProperties(
  context: ComputeContext,
  own: RunProperties | undefined,
  { run, runsByLanguage }: TextLevel
): ComputedRunProperties {
  if (!own) return run
  // One field besides the language is enough for a record of its own: a run with language and size
  // is computed in full, one with the language alone goes on to the shared records.
  for (const field in own) if (field !== "language") return computeRunProperties(context, own, run)
  const { language } = own
  if (language === undefined) return run
  let properties = runsByLanguage.get(language)
  if (!properties) runsByLanguage.set(language, (properties = { ...run, language }))
  return properties
}

function computeHyperlink(
  { relationships }: ComputeContext,
  hyperlink: TextHyperlink
): ComputedHyperlink {
  const { relationshipId = "" } = hyperlink
  const link = findRelationship(relationships, "hyperlink", relationshipId)
  // Only a target outside the package becomes an address; a link to a part, or one that isn't
  // found, is passed on as it is. Relationship ids hold within one part, so the context has to
  // carry the links of the part that the text is from.
  return link && link.targetPartPath === undefined
    ? { ...hyperlink, address: link.target }
    : hyperlink
}
