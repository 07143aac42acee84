/*
 * Gathers what laying out a deck's texts needs into one renderer context: measurer and fonts from
 * the setup, the font mapping from the options, and the Japanese fonts of a theme. Without a
 * setup, measurer, resolver and default font stay undefined. One theme is chosen for the whole
 * view, so slides with different themes share its script fonts.
 */
import type { ComputedView } from "../../reading/computed/ComputedView.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { FontScheme } from "../../reading/deck/Theme.ts"
import { findByPartPath } from "../../reading/inherited/findByPartPath.ts"
import type { FontOptions } from "../fonts/createPresentationRenderOptions.ts"
import { createFontMapping } from "../fonts/names/fontMappings.ts"
import type { OpentypeSetup } from "../fonts/registry/createOpentypeSetup.ts"
import { createRendererContext, type RendererContext } from "../fonts/RendererContext.ts"

/** What the texts of a deck are laid out with. */
export function createLayoutContext(
  source: PptxSourceModel,
  view: ComputedView,
  options: FontOptions & { readonly marksTexts?: boolean },
  setup: OpentypeSetup | null
): RendererContext {
  const fonts = findScriptFontScheme(source, view)
  return createRendererContext({
    textMeasurer: setup?.measurer,
    textPathFontResolver: setup?.fontResolver,
    defaultFont: setup?.fontResolver.resolveFont(null, null),
    fontMapping: createFontMapping(options.fontMapping),
    scriptFonts: {
      majorJpan: fonts?.majorJapanese ?? null,
      minorJpan: fonts?.minorJapanese ?? null
    },
    marksTexts: options.marksTexts ? true : null
  })
}

/** The fonts of the first slide's theme, else of the first master's or the first one of all. */
export function findScriptFontScheme(
  source: PptxSourceModel,
  view: ComputedView
): FontScheme | undefined {
  // Slides are searched before masters, and one without a theme path is passed over instead of
  // ending the search.
  const themePartPath = [...view.slides, ...source.slideMasters].find(
    ({ themePartPath }) => themePartPath !== undefined
  )?.themePartPath
  const theme = findByPartPath(source.themes, themePartPath ?? "")
  // The first theme also steps in when the path matches none, or when the theme found has no font
  // scheme.
  return theme?.fontScheme ?? source.themes[0]?.fontScheme
}
