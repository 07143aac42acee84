/*
 * Sums up a deck for the page: common background, looks of titles and body texts, slide numbers
 * and theme colours. The first slide's layout leads to one master, and the placeholders of that
 * master, as computed, say how texts look. What they leave open comes from the master's text
 * styles and theme, and then from usual values. Slide numbers and the background also need views
 * of single slides, whose numbers come from the order of `slidePartPaths`.
 */
import { resolveColor } from "#engines/office-files/index.ts"
import {
  type ComputedElement,
  createComputedTemplateView,
  type PptxSourceModel
} from "#engines/presentation/index.ts"
import type {
  DeckState,
  SlideBackground,
  TemplateTextStyle,
  ThemeColor
} from "#shared/records/presentations/PresentationState.ts"
import { PLACEHOLDER_TYPES, type TextRole } from "../deck/restyleTemplates.ts"
import { slideNumberPosition, USUAL_POSITION } from "../deck/slideNumberPlaces.ts"
import { numbersOf } from "../deck/slideNumbers.ts"
import { usedLayers } from "../deck/usedLayers.ts"
import { USUAL_SLIDE_SIZE } from "../units.ts"
import { viewSlide } from "../viewSlide.ts"
import { projectBackground } from "./projectBackground.ts"
import { USUAL_TEXT } from "./projectText.ts"

/** What all slides have in common, as the first of them has it from its master. */
export function projectDeck(document: PptxSourceModel): DeckState {
  const { slides, slideLayouts, slideMasters } = document
  const layout = slideLayouts.find(({ partPath }) => partPath === slides[0]?.layoutPartPath)
  // A deck without slides, or whose layout names no known master, takes the first master. Without
  // any master there is no template view either, and the usual values remain.
  const master =
    slideMasters.find(({ partPath }) => partPath === layout?.masterPartPath) ?? slideMasters[0]
  const template = master && { kind: "slideMaster" as const, partPath: master.partPath }
  const elements =
    (template && createComputedTemplateView(document, template).slides[0]?.elements) ?? []
  // The later spread wins: what the placeholder's first line shows replaces the master's style key
  // by key, and keys that `lineStyle` leaves out keep the master's value.
  const styleOf = (role: TextRole): TemplateTextStyle => ({
    ...masterStyle(document, master, role),
    ...lineStyle(findPlaceholder(elements, PLACEHOLDER_TYPES[role]))
  })
  return {
    background: commonBackground(document),
    title: styleOf("title"),
    body: styleOf("body"),
    slideNumbers: projectNumbers(document, findPlaceholder(elements, ["sldNum"])),
    themeColors: projectThemeColors(document, master)
  }
}

/**
 * In this order the page gets them: four for backgrounds and texts, then accent1 to accent6.
 */
const THEME_COLORS = ["bg1", "tx1", "bg2", "tx2", ...[1, 2, 3, 4, 5, 6].map((n) => `accent${n}`)]

function projectThemeColors(
  { themes }: PptxSourceModel,
  master: PptxSourceModel["slideMasters"][number] | undefined
): readonly ThemeColor[] {
  const { colorScheme } = themes.find(({ partPath }) => partPath === master?.themePartPath) ?? {}
  const context = { colorMap: master?.colorMap ?? {}, theme: colorScheme ? { colorScheme } : {} }
  // A colour that cannot be resolved is left out, so the list may be shorter than ten and its
  // places are no fixed index.
  return THEME_COLORS.flatMap((scheme) => {
    const color = resolveColor(context, { kind: "scheme", scheme })
    return color ? [{ scheme, hex: color.hex.slice(1) }] : []
  })
}

type ComputedShape = Extract<ComputedElement, { readonly kind: "shape" }>

const findPlaceholder = (
  elements: readonly ComputedElement[],
  types: readonly (string | undefined)[]
): ComputedShape | undefined =>
  elements.find(
    (element): element is ComputedShape =>
      element.kind === "shape" &&
      element.placeholder !== undefined &&
      types.includes(element.placeholder.type)
  )

/** How the first line of a text is drawn, as far as that is known. */
function lineStyle(shape: ComputedShape | undefined): Partial<TemplateTextStyle> {
  // Only the first run of the first paragraph counts. An empty paragraph has no run, and then its
  // end properties can still give the size.
  const [paragraph] = shape?.textBody?.paragraphs ?? []
  const {
    color,
    fontSize = paragraph?.endParagraphFontSize,
    typeface
  } = paragraph?.runs[0]?.properties ?? {}
  // Unknown values must be absent and not undefined, or spreading this over the master's style
  // would erase what that knows.
  return {
    ...(color && { color: color.hex.slice(1) }),
    ...(fontSize !== undefined && { fontSize }),
    ...(typeface !== undefined && { typeface })
  }
}

/** For masters without a placeholder for such texts. */
function masterStyle(
  { themes }: PptxSourceModel,
  master: PptxSourceModel["slideMasters"][number] | undefined,
  role: TextRole
): TemplateTextStyle {
  const { fontScheme } = themes.find(({ partPath }) => partPath === master?.themePartPath) ?? {}
  const style = master?.txStyles?.[`${role}Style`]?.levels[0]?.defaultRunProperties
  // A name with "+" points to the theme. Without a typeface in the style, titles take "+mj-lt",
  // thus the major Latin font, and other roles "+mn-lt", thus the minor one.
  const { typeface = role === "title" ? "+mj-lt" : "+mn-lt" } = style ?? {}
  const themeFont = typeface.startsWith("+mj") ? fontScheme?.majorLatin : fontScheme?.minorLatin
  // Only a colour written as srgb is taken as it stands; one of another kind gives way to the
  // usual colour. A real font name like "Arial" passes unchanged, and a theme reference without a
  // font behind it ends at the usual typeface.
  return {
    color: style?.color?.kind === "srgb" ? style.color.hex : USUAL_TEXT.color,
    fontSize: style?.fontSize ?? USUAL_TEXT.fontSize,
    typeface: typeface.startsWith("+") ? themeFont || USUAL_TEXT.typeface : typeface
  }
}

/** As the template has them, or else the first slide that shows its number. */
function projectNumbers(
  document: PptxSourceModel,
  inTemplate: ComputedShape | undefined
): DeckState["slideNumbers"] {
  const { slidePartPaths, slideSize = USUAL_SLIDE_SIZE } = document.presentation
  const slide = document.slides.find((one) => numbersOf(one).length > 0)
  // Counts from 1, and is 0 when no slide shows its number, since `indexOf` then gives -1.
  const slideNumber = slidePartPaths.indexOf(slide?.partPath ?? "") + 1
  const shown =
    inTemplate ??
    findPlaceholder(viewSlide(document, slideNumber).slides[0]?.elements ?? [], ["sldNum"])
  const { color = USUAL_TEXT.color, fontSize = USUAL_TEXT.fontSize } = lineStyle(shown)
  // `isShown` asks the slides alone: a master with a number placeholder still gives false when no
  // slide has a number, though its place and look are reported.
  return {
    isShown: slide !== undefined,
    position: shown?.transform ? slideNumberPosition(shown.transform, slideSize) : USUAL_POSITION,
    color,
    fontSize
  }
}

/** Null when slides differ. What they all have from their one master is the deck's, whatever it is. */
function commonBackground(document: PptxSourceModel): SlideBackground | null {
  const { masters, layouts } = usedLayers(document)
  const { slides } = document
  const [first] = slides
  if (!first) return null
  // The background as drawn, with what the slide inherits, and not only what its own part says.
  const backgroundOf = ({ partPath }: typeof first): SlideBackground => {
    const slideNumber = document.presentation.slidePartPaths.indexOf(partPath) + 1
    return projectBackground(viewSlide(document, slideNumber).slides[0]?.background)
  }
  const common = backgroundOf(first)
  // Masters are left out here, since a background on the one master is just what all slides share.
  const hasOwn = [...slides, ...layouts].some(({ background }) => background)
  // With one master and nothing of their own in between, all slides look like the first, so this
  // may return a picture or another kind without comparing.
  if (masters.length === 1 && !hasOwn) return common
  if (common.kind !== "color") return null
  // Those of one layout that have none of their own look alike.
  const different = new Map(
    slides.map((slide) => [slide.background ?? slide.layoutPartPath, slide])
  )
  // One slide for each key is enough. With 300 slides on two layouts and no backgrounds of their
  // own, two views are computed and not 300.
  const isCommon = Array.from(different.values(), backgroundOf).every(
    (other) => other.kind === "color" && other.color === common.color
  )
  return isCommon ? common : null
}
