import { isAlike } from "../../base/isAlike.ts"
import type { FontUsageCollector } from "../fonts/FontUsage.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import type { RenderResult } from "../markup/RenderResult.ts"
import type { RendererElement } from "../model/RendererSlide.ts"
import { renderElement } from "./elements/renderElement.ts"

interface DrawnElement {
  readonly element: RendererElement
  readonly result: RenderResult | null
  /** What it told about its fonts. */
  readonly usages: readonly Parameters<FontUsageCollector["add"]>[]
  /** Whether it would look the same in another drawing of the slide. */
  readonly isLasting: boolean
}

/**
 * What was drawn of one slide with the same fonts. An editor draws it anew after each change, and most of its
 * elements are still what they were: those are taken from here, without the warnings that they gave.
 */
export class SlideMemory {
  #drawn: readonly DrawnElement[] = []

  render(
    elements: readonly RendererElement[],
    context: RendererContext
  ): readonly (RenderResult | null)[] {
    const former = this.#drawn
    const byId = new Map(former.map((drawn) => [drawn.element.elementId, drawn]))
    this.#drawn = elements.map((element, place) => {
      // What comes from layout and master has no id, and lies below all else.
      const known = element.elementId === undefined ? former[place] : byId.get(element.elementId)
      if (!known?.isLasting || !isAlike(known.element, element)) return draw(element, context)
      for (const usage of known.usages) context.fontUsageCollector?.add(...usage)
      return known
    })
    return this.#drawn.map(({ result }) => result)
  }
}

function draw(element: RendererElement, context: RendererContext): DrawnElement {
  const { fontUsageCollector, metafileInsertionState, ground } = context
  const usages: Parameters<FontUsageCollector["add"]>[] = []
  const collector = fontUsageCollector && {
    add(...usage: Parameters<FontUsageCollector["add"]>) {
      usages.push(usage)
      fontUsageCollector.add(...usage)
    },
    usages: () => fontUsageCollector.usages()
  }
  const { nextId } = metafileInsertionState
  const result = renderElement(element, { ...context, fontUsageCollector: collector }, false)
  // Both are numbered or named anew for each drawing.
  const hasMetafile = metafileInsertionState.nextId !== nextId
  const showsGround =
    ground !== undefined &&
    [result?.content ?? "", ...(result?.definitions ?? [])].some((text) => text.includes(ground.id))
  return { element, result, usages, isLasting: !hasMetafile && !showsGround }
}
