import {
  collectForeignScripts,
  collectPresentationFontFamilies,
  type ComputedView,
  createPresentationMediaReferences,
  createPresentationRenderOptions,
  fitText,
  type PptxSourceModel,
  renderPptxComputedViewToSvg,
  SlideMemory,
  tablesOf
} from "#engines/presentation/index.ts"
import type { EditorMedia } from "#shared/records/presentations/editorMessages.ts"
import { type FontSources, loadDeckFaces } from "../../presentation-fonts/loadDeckFaces.ts"
import type { IntentContext } from "../intents/IntentHandler.ts"
import { viewSlide } from "../viewSlide.ts"
import { scopeFontFamilies } from "./scopeFontFamilies.ts"
import { TableMeasurer } from "./TableMeasurer.ts"

const MOST_MEMORIES = 12

/** Draws slides of one open deck, which name their pictures instead of holding them. */
export class SlideDrawer {
  readonly #sources: FontSources
  readonly #scope = crypto.randomUUID()
  readonly #pictures = createPresentationMediaReferences()
  readonly #tables = new TableMeasurer()
  /** Of slides that were drawn in the present fonts, the latest last. */
  readonly #memories = new Map<string, SlideMemory>()
  /** What the fonts were loaded for. */
  #loaded: ReadonlySet<string> = new Set()
  /** The deck that was drawn last. */
  #latest: PptxSourceModel | null = null
  #options = createPresentationRenderOptions([])

  constructor({ loadFonts, loadSystemFont }: FontSources) {
    const files = new Map<string, ReturnType<typeof loadSystemFont>>()
    this.#sources = {
      loadFonts,
      // One more letter is cut out of the file that is there.
      loadSystemFont(script, style) {
        const key = `${script}/${style}`
        const known = files.get(key)
        if (known) return known
        const file = loadSystemFont(script, style)
        files.set(key, file)
        return file
      }
    }
  }

  /** Undefined for a slide that isn't there. */
  async draw(document: PptxSourceModel, slideNumber: number): Promise<string | undefined> {
    const slideId = document.presentation.slidePartPaths[slideNumber - 1]
    return await this.#draw(document, viewSlide(document, slideNumber), slideId)
  }

  /** People work on a few slides at a time. */
  #recall(slideId: string): SlideMemory {
    const memory = this.#memories.get(slideId) ?? new SlideMemory()
    this.#memories.delete(slideId)
    this.#memories.set(slideId, memory)
    const [oldest] = this.#memories.keys()
    if (this.#memories.size > MOST_MEMORIES) this.#memories.delete(oldest!)
    return memory
  }

  /** What stands on the slide itself, without its background and all that its layout draws. */
  async drawElement(document: PptxSourceModel, slideNumber: number): Promise<string | undefined> {
    const view = viewSlide(document, slideNumber)
    const slides = view.slides.map(({ background: _background, elements, ...slide }) => ({
      ...slide,
      elements: elements.filter(({ sourceLayer }) => sourceLayer === "slide")
    }))
    return await this.#draw(document, { ...view, slides })
  }

  /** Measures with the fonts that the text is drawn in. */
  readonly fitText: IntentContext["fitText"] = async (document, slideId, shape, frame) => {
    await this.#loadFaces(document)
    const slideNumber = document.presentation.slidePartPaths.indexOf(slideId) + 1
    return await fitText(document, viewSlide(document, slideNumber), shape, frame, this.#options)
  }

  /** The tables of a slide, as high as their texts are in the fonts that they are drawn in. */
  readonly measureTables: IntentContext["measureTables"] = async (document, slideNumber) => {
    const view = viewSlide(document, slideNumber)
    if (tablesOf(view).length === 0) return new Map()
    await this.#loadFaces(document)
    return await this.#tables.measure(document, view, this.#options)
  }

  async #draw(
    document: PptxSourceModel,
    view: ComputedView,
    wholeSlideId?: string
  ): Promise<string | undefined> {
    await this.#loadFaces(document)
    const report = await renderPptxComputedViewToSvg(view, {
      ...this.#options,
      source: document,
      imageHref: (media) => this.#pictures.href(media),
      marksTexts: true,
      ...(wholeSlideId !== undefined && { memory: this.#recall(wholeSlideId) })
    })
    const [drawn] = report.slides
    return drawn && scopeFontFamilies(drawn.svg, this.#scope)
  }

  /** The pictures that drawings since the last call refer to. */
  takeMedia(): readonly EditorMedia[] {
    return this.#pictures.take()
  }

  /** Each edit may bring letters or fonts that the deck had not had. */
  async #loadFaces(document: PptxSourceModel): Promise<void> {
    if (document === this.#latest) return
    const fresh = this.#latest ? withoutKnownParts(document, this.#latest) : document
    const needs = needsOf(fresh)
    if (!this.#latest || needs.some((need) => !this.#loaded.has(need))) {
      this.#options = createPresentationRenderOptions(await loadDeckFaces(document, this.#sources))
      this.#loaded = new Set(needsOf(document))
      this.#memories.clear()
    }
    this.#latest = document
  }
}

/** Families of fonts, and characters that need one of this machine. */
const needsOf = (document: PptxSourceModel): readonly string[] => [
  ...collectPresentationFontFamilies(document),
  ...[...collectForeignScripts(document).values()].flat()
]

/** Only what has changed: to look through hundreds of slides takes longer than to draw one. */
function withoutKnownParts(document: PptxSourceModel, known: PptxSourceModel): PptxSourceModel {
  const { packageGraph: graph } = document
  return {
    ...document,
    slides: withoutKnown(document.slides, known.slides),
    slideLayouts: withoutKnown(document.slideLayouts, known.slideLayouts),
    slideMasters: withoutKnown(document.slideMasters, known.slideMasters),
    themes: withoutKnown(document.themes, known.themes),
    packageGraph: {
      ...graph,
      rawParts: withoutKnown(graph.rawParts ?? [], known.packageGraph.rawParts ?? [])
    }
  }
}

/** Where the list has grown, what stands behind counts as changed. */
const withoutKnown = <Part>(parts: readonly Part[], known: readonly Part[]): readonly Part[] =>
  parts === known ? [] : parts.filter((part, place) => part !== known[place])
