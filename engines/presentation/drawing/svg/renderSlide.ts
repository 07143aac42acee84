/*
 * Draws a slide in steps that depend on each other: the elements and the background become parts
 * of markup and definitions, then the fonts are written, and in the end all is joined into one
 * string. Before that the context is wrapped, so that the letters used and the warnings raised
 * while drawing pass through this slide's own collector and logger, which hand them on to the
 * caller's.
 */
import { createFontUsageCollector, type FontUsageCollector } from "../fonts/FontUsage.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import { writeFontFaces } from "../fonts/subsets/writeFontFaces.ts"
import type { WarningLogger } from "../fonts/WarningLogger.ts"
import { createId } from "../markup/createId.ts"
import { translation } from "../markup/matrix.ts"
import type { Size } from "../markup/RenderResult.ts"
import type { SlideGround } from "../markup/SlideGround.ts"
import type { RendererSlide } from "../model/RendererSlide.ts"
import { renderElement } from "./elements/renderElement.ts"
import { limitEffects } from "./limitEffects.ts"
import { renderBackground } from "./renderBackground.ts"
import type { SlideMemory } from "./SlideMemory.ts"

/**
 * One slide as an SVG document that needs nothing else: it holds its pictures, and of its fonts the letters
 * that it shows. Its metafiles must have been prepared.
 */
export async function renderSlide(
  slide: RendererSlide,
  size: Size,
  context: RendererContext,
  memory?: SlideMemory
): Promise<string> {
  const fontUsageCollector = collectFor(context.fontUsageCollector)
  const warningLogger = warnAbout(slide.slideNumber, context.warningLogger)
  const ground: SlideGround = { id: createId("ground"), size, frame: translation(0, 0) }
  const slideContext = { ...context, fontUsageCollector, warningLogger, ground }
  const elements = limitEffects(slide.elements)
  // Without a memory, or when it returns nothing, each element is drawn afresh. Elements that come
  // back as null are left out below.
  const drawn =
    memory?.render(elements, slideContext) ??
    elements.map((element) => renderElement(element, slideContext, false))
  const parts = [
    renderBackground(slide.background, size, slideContext, ground.id),
    ...drawn.filter((part) => part !== null)
  ]
  // Has to wait for the drawing above, since until then the collector doesn't know which letters
  // the slide shows.
  const fonts = await writeFontFaces(fontUsageCollector.usages(), context)
  const definitions = parts.flatMap((part) => part.definitions).join("")
  const { width, height } = size
  // The background is the first of the parts, so it lies beneath the elements. With neither fonts
  // nor definitions an empty string stands in place of the defs element.
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" `,
    `viewBox="0 0 ${width} ${height}">`,
    fonts + definitions && `<defs>${fonts}${definitions}</defs>`,
    ...parts.map(({ content }) => content),
    "</svg>"
  ].join("")
}

/** Each slide needs its own list, and the caller may want one of all slides. */
function collectFor(all: FontUsageCollector | null): FontUsageCollector {
  const own = createFontUsageCollector()
  return {
    add(...usage) {
      own.add(...usage)
      all?.add(...usage)
    },
    usages: () => own.usages()
  }
}

function warnAbout(slideNumber: number, logger: WarningLogger): WarningLogger {
  return {
    warnings: logger.warnings,
    // What the caller says about the warning is spread last, so a slide number in it wins over
    // this one.
    warn: (feature, message, about) => logger.warn(feature, message, { slideNumber, ...about })
  }
}
