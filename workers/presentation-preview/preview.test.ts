/*
 * Checks the preview from both ends. Real decks, written and zipped here, go through
 * readPresentationPreview to see which answer their bytes get. The budget rules are checked on
 * renderPreviewSlides with decks made of dots, where a slide's length and the cost of its pictures
 * can be worked out by hand. The counting of picture characters and the slide size are tested
 * directly.
 */
import { zipSync } from "fflate"
import { expect, it } from "vitest"
import type { ComputedSlide, MediaPart } from "#engines/presentation/index.ts"
import { shape, textBox } from "../../engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "../../engines/presentation/fixtures/writeDeck.ts"
import { OMITTED_PICTURE_HREF } from "../presentation-limits/omittedPicture.ts"
import { inlinedMediaCharacters } from "./inlinedMediaCharacters.ts"
import { previewSlideSize } from "./previewSlideSize.ts"
import { readPresentationPreview } from "./readPresentationPreview.ts"
import { type PreviewDeck, renderPreviewSlides } from "./renderPreviewSlides.ts"

it("answers a deck with its slides, and other bytes with why there are none", async () => {
  const preview = await readPresentationPreview(
    writeDeck({ slides: [[shape({})], [textBox("Hello")]] }),
    noFonts
  )
  expect(preview).toMatchObject({ type: "ready", slideCount: 2, width: 960 })
  const [first] = preview.type === "ready" ? preview.slides : []
  expect(first?.type).toBe("image/svg+xml")
  expect(await (first as Blob).text()).toMatch(/^<svg /)

  // No slides out of none is a complete preview. It would be too_large only if the deck had slides
  // and none of them were kept.
  const empty = await readPresentationPreview(writeDeck({ slides: [] }), noFonts)
  expect(empty).toMatchObject({ type: "ready", slides: [], slideCount: 0 })
})

const deck = writeDeck({ slides: [[shape({})]] })
// The last archive has 50,001 empty parts, so it is their number that is refused and not their
// size.
it.each([
  { what: "an empty file", bytes: new Uint8Array(0), type: "failed" },
  { what: "a text", bytes: new TextEncoder().encode("Sales grew. ".repeat(9)), type: "failed" },
  { what: "another archive", bytes: zipSync({ "a.txt": new Uint8Array(9) }), type: "failed" },
  { what: "half a deck", bytes: deck.slice(0, deck.length / 2), type: "failed" },
  { what: "a deck with a line behind it", bytes: Uint8Array.from([...deck, 10]), type: "ready" },
  {
    what: "too many parts",
    bytes: zipSync(
      Object.fromEntries(Array.from({ length: 50_001 }, (_, index) => [index, new Uint8Array(0)])),
      { level: 0 }
    ),
    type: "too_large"
  }
])("answers $what with $type", async ({ bytes, type }) => {
  expect(await readPresentationPreview(bytes, noFonts)).toMatchObject({ type })
})

// The count is of the slides that are there, so it is 2 here and not 3.
it("leaves out a slide whose part is missing, and shows the others", async () => {
  const bytes = writeDeck({ slides: [[], [], []], parts: { "ppt/slides/slide2.xml": null } })
  const preview = await readPresentationPreview(bytes, noFonts)
  expect(preview).toMatchObject({ type: "ready", slideCount: 2, slides: [{}, {}] })
})

/**
 * Tests above use this before its line, which works because their callbacks run only after the
 * whole module has been evaluated.
 */
const noFonts = {
  loadFonts: () => Promise.resolve([]),
  loadSystemFont: () => Promise.resolve(null)
}

/** A slide of so many characters beside its pictures, whose bytes are given. */
interface Slide {
  /**
   * In characters, written as dots.
   */
  readonly text: number
  readonly pictures?: readonly number[]
}

// The budget is 100. A picture is estimated at 26 characters of address start plus its base64, so
// 30 bytes make 66 and 90 bytes make 146. In the fourth case 10 is spent and 90 left: 66 fits, but
// the 24 that remain don't cover the picture's 40, so it would be omitted and the slide is
// dropped. In the last case 146 is over 100 before anything is drawn.
it.each([
  { when: "all fit", slides: [{ text: 50 }, { text: 50 }], kept: 2 },
  { when: "the first one alone is too long", slides: [{ text: 150 }, { text: 1 }], kept: 1 },
  {
    when: "the second one is too long",
    slides: [{ text: 60 }, { text: 60 }, { text: 1 }],
    kept: 1
  },
  {
    when: "the second one would lose a picture",
    slides: [{ text: 10 }, { text: 10, pictures: [30] }, { text: 10 }],
    kept: 1
  },
  {
    when: "the pictures of the first one are too much",
    slides: [{ text: 1, pictures: [90] }],
    kept: 0
  }
])("keeps $kept slides when $when", async ({ slides, kept }) => {
  expect(await renderPreviewSlides(deckOf(slides), 100)).toHaveLength(kept)
})

// The estimate is 66 for 30 bytes and 30 for 3 bytes, which leaves 24 of 120. The first picture
// costs 40 and is omitted; the second costs 4 and stays.
it("shows the first slide without the pictures that don't fit", async () => {
  const [svg] = await renderPreviewSlides(deckOf([{ text: 1, pictures: [30, 3] }]), 120)
  expect(svg).toBe(`.${OMITTED_PICTURE_HREF}AAAA`)
})

it("ends at a slide that fails, unless that is the first", async () => {
  expect(await renderPreviewSlides(failingAt(3))).toEqual([".", "."])
  await expect(renderPreviewSlides(failingAt(1))).rejects.toThrow("Slide 1 could not be rendered.")
})

// The small picture counts 30, once for the background and once for the loop, whose way back to
// itself adds 0. The raw element counts as the largest related picture, 66, because its sourceNode
// isn't searched. Together that is 126.
it("counts a picture each time it is used, and a drawing without a record as the largest one", () => {
  const small = aPicture(3)
  const large = aPicture(30)
  const fill = { kind: "image", media: small }
  const loop: Record<string, unknown> = { fill }
  loop["again"] = loop
  const slide = {
    background: { kind: "fill", fill },
    elements: [loop, { kind: "raw", sourceNode: { media: large } }],
    // More than a call may have arguments.
    relationships: [
      { media: small },
      { media: large },
      ...Array.from({ length: 200_000 }, () => ({}))
    ]
  } as unknown as ComputedSlide
  const address = "data:image/svg+xml;base64,".length
  expect(inlinedMediaCharacters(slide)).toBe(2 * (address + 4) + address + 40)
})

// A ratio of exactly 10 is still accepted and gives 9600. A ratio of 50 is not, and 0 / 0 is NaN,
// which fails both comparisons, so these fall back to 9 / 16 and 540.
it.each([
  { slideSize: { width: 9_144_000, height: 6_858_000 }, height: 720 },
  { slideSize: { width: 1000, height: 10_000 }, height: 9600 },
  { slideSize: { width: 1000, height: 50_000 }, height: 540 },
  { slideSize: { width: 0, height: 0 }, height: 540 },
  { slideSize: undefined, height: 540 }
])("shows a slide of $slideSize 960 by $height pixels large", ({ slideSize, height }) => {
  expect(previewSlideSize(slideSize)).toEqual({ width: 960, height })
})

function failingAt(slide: number): PreviewDeck {
  return {
    ...deckOf([{ text: 1 }, { text: 1 }, { text: 1 }]),
    // Undefined is what makes renderPreviewSlides throw for that slide.
    renderSlide: (slideNumber) => Promise.resolve(slideNumber === slide ? undefined : ".")
  }
}

/**
 * A kept picture is written as AAAA whatever its size, an omitted one as the address that
 * imageHref answers.
 */
function deckOf(slides: readonly Slide[]): PreviewDeck {
  const media = slides.map(({ pictures = [] }) => pictures.map(aPicture))
  return {
    slideCount: slides.length,
    // Places count from 1, the arrays from 0.
    computeSlide: (slideNumber) => {
      const elements = media[slideNumber - 1]!.map((media) => ({ kind: "image", media }))
      return { elements, relationships: [] } as unknown as ComputedSlide
    },
    renderSlide: (slideNumber, imageHref) => {
      const pictures = media[slideNumber - 1]!.map((media) => imageHref(media) ?? "AAAA")
      return Promise.resolve(".".repeat(slides[slideNumber - 1]!.text) + pictures.join(""))
    }
  }
}

function aPicture(size: number): MediaPart {
  return {
    partPath: "ppt/media/image1.png",
    contentType: "image/png",
    bytes: new Uint8Array(size)
  }
}
