import { unzipSync } from "fflate"
import { describe, expect, it } from "vitest"
import { connector, picture, shape, textBox } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { readPptx } from "#engines/presentation/index.ts"
import type { EditorAnswer, EditorRequest } from "#shared/records/presentations/editorMessages.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { answerRequest } from "./answerRequest.ts"
import { PresentationEditorWorkerSession } from "./PresentationEditorWorkerSession.ts"

const png = new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, 0])
const deck = writeDeck({
  slides: [[textBox("Fish", { id: 2 }), shape({ id: 3 }), picture(png, "image/png")], [shape({})]]
})

/** Speaks to the worker as a page does. */
class Page {
  readonly #session = new PresentationEditorWorkerSession({
    maxSlideCount: 3,
    fontSources: { loadFonts: async () => [], loadSystemFont: async () => null }
  })
  slides = new Map<string, SlideState>()
  slideIds: readonly string[] = []
  drawing = ""
  media: string[] = []

  async ask(request: EditorRequest): Promise<EditorAnswer> {
    const answer = await answerRequest(this.#session, request)
    this.media.push(...answer.media.map(({ href }) => href))
    return answer
  }

  async open(pptx = deck): Promise<void> {
    const answer = await this.ask({ id: 7, kind: "open", pptx })
    if (answer.status === "error" || answer.value.kind !== "open") throw new Error("not opened")
    const { state, drawing } = answer.value
    this.slides = new Map(state.slides.map((slide) => [slide.slideId, slide]))
    this.slideIds = state.slides.map(({ slideId }) => slideId)
    this.drawing = drawing!.svg
  }

  async apply(intent: PresentationIntent): Promise<string> {
    const answer = await this.ask({ id: 7, kind: "applyIntent", intent })
    if (answer.status === "error") return answer.code
    if (answer.value.kind !== "applyIntent") throw new Error("not an answer to that")
    if (answer.value.outcome !== "committed") return answer.value.outcome
    for (const slide of answer.value.slides) this.slides.set(slide.slideId, slide)
    this.slideIds = answer.value.slideIds
    this.drawing = answer.value.drawing?.svg ?? ""
    return answer.value.slides.map(({ slideNumber }) => `changed ${slideNumber}`).join()
  }

  async save(): Promise<Uint8Array> {
    const answer = await this.ask({ id: 7, kind: "serialize" })
    if (answer.status === "error" || answer.value.kind !== "serialize") throw new Error("not saved")
    return answer.value.pptx
  }

  element(place: number): ElementState {
    return this.slides.get(this.slideIds[0]!)!.elements[place]!
  }

  target(place: number) {
    return { slideId: this.slideIds[0]!, elementId: this.element(place).elementId, slideNumber: 1 }
  }
}

const opened = async (): Promise<Page> => {
  const page = new Page()
  await page.open()
  return page
}

describe("an open deck", () => {
  it("takes words and moves, and is saved as it is shown", async () => {
    const page = await opened()
    expect(page.media).toHaveLength(1)
    const { target } = page.element(0).textParagraphs[0]!
    const typed = await page.apply({
      kind: "text.replaceRuns",
      target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
      paragraphCount: 1,
      runs: [
        { fromRunIndex: 0, text: "Fish &" },
        { fromRunIndex: 0, text: " chips\nand\vpeas", patch: { bold: true } }
      ]
    })
    const transform = { x: 10, y: 20, width: 30, height: 40 }
    const moved = await page.apply({
      kind: "shape.transform",
      transforms: [{ target: page.target(1), transform, rotation: 90 }]
    })
    expect([typed, moved]).toEqual(["changed 1", "changed 1"])
    expect(page.element(0).textParagraphs.map(({ text }) => text)).toEqual([
      "Fish & chips",
      "and\vpeas"
    ])
    expect(page.element(1)).toMatchObject({ bounds: transform, rotation: 90 })
    expect(page.drawing).toContain("chips")

    const saved = await page.save()
    const [parts, before] = [unzipSync(saved), unzipSync(deck)]
    const isChanged = (name: string) => !Buffer.from(parts[name]!).equals(before[name]!)
    expect(Object.keys(parts).filter(isChanged)).toEqual(["ppt/slides/slide1.xml"])
    const again = new Page()
    await again.open(saved as typeof deck)
    expect(again.slides).toEqual(page.slides)
    // The picture had its address already.
    expect(page.media).toHaveLength(1)

    await page.apply({ kind: "history.undo" })
    await page.apply({ kind: "history.undo" })
    expect(unzipSync(await page.save())).toEqual(before)
  })

  it("refuses what has gone, and goes on", async () => {
    const page = new Page()
    await page.open(
      writeDeck({ slides: [[textBox("a"), shape({ id: 3 }), connector({ id: 4, from: 3 })]] })
    )
    const target = page.target(1)
    expect(await page.apply({ kind: "shape.delete", targets: [target] })).toBe("changed 1")
    expect(await page.apply({ kind: "shape.delete", targets: [target] })).toBe("stale-shape-target")
    expect(await page.apply({ kind: "history.undo" })).toBe("changed 1")
    expect(page.target(1)).toEqual(target)
  })
})

it("shows a text that nobody has committed, alone and without changing the deck", async () => {
  const page = await opened()
  const { target } = page.element(0).textParagraphs[0]!
  const answer = await page.ask({
    id: 7,
    kind: "previewText",
    revision: 3,
    intent: {
      kind: "text.replaceRuns",
      target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
      paragraphCount: 1,
      runs: [{ fromRunIndex: 0, text: "Fishes" }]
    }
  })
  const preview = answer.status === "success" && answer.value.kind === "previewText" && answer.value
  expect(preview).toMatchObject({ revision: 3, elementId: target.elementId })
  expect(preview && preview.svg).toContain("Fishes")
  expect(preview && preview.svg).not.toContain("<image")
  expect(unzipSync(await page.save())).toEqual(unzipSync(deck))
})

it("copies, moves and deletes slides", async () => {
  const page = new Page()
  await page.open(writeDeck({ slides: [[textBox("One")], [textBox("Two")], [textBox("Three")]] }))
  const [one, two, three] = page.slideIds as [string, string, string]
  await page.apply({ kind: "slide.moveMany", slideIds: [one, three], toSlideNumber: 2 })
  expect(page.slideIds).toEqual([two, one, three])
  expect(await page.apply({ kind: "slide.duplicate", slideId: one })).toBe("editor-failed")
  await page.apply({ kind: "slide.deleteMany", slideIds: [two, three] })
  expect(await page.apply({ kind: "slide.delete", slideId: one })).toBe("editor-failed")
  await page.apply({ kind: "slide.duplicate", slideId: one })
  const copy = page.slides.get(page.slideIds[1]!)!
  expect([page.slideIds[0], copy.elements[0]!.textParagraphs[0]!.text]).toEqual([one, "One"])
  expect(copy.pptxSlideId).not.toBe(page.slides.get(one)!.pptxSlideId)
})

it("does to a deck only what was asked about it", async () => {
  const page = await opened()
  const late = page.apply({ kind: "shape.delete", targets: [page.target(1)] })
  const tooLong = page.ask({
    id: 8,
    kind: "open",
    pptx: writeDeck({ slides: [[], [], [], []] })
  })
  expect(await late).toBe("editor-not-open")
  expect(await tooLong).toMatchObject({ code: "too-many-slides" })
  await expect(page.save()).rejects.toThrow("not saved")
  await page.open()
  expect(readPptx(await page.save()).slides).toHaveLength(2)
})
