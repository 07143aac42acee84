/*
 * Measures how long decks take to be read, computed and adapted for drawing. The decks are built
 * once when the module loads, so that making them isn't part of a measurement. Each entry times
 * one piece of work and limits it either to a multiple of a reference run or to a fixed number.
 * The references are a plain pass over the same archive or the same work on a smaller deck, which
 * shows how the cost grows with the input.
 */
import { unzipSync } from "fflate"
import { SaxesParser } from "saxes"
import { type Bench, timed } from "#scripts/measure.ts"
import { aReport } from "./fixtures/aReport.ts"
import { placeholder, shape } from "./fixtures/deckElements.ts"
import { type DeckElement, writeDeck } from "./fixtures/writeDeck.ts"
import { adaptSlide, createComputedView, type PptxSourceModel, readPptx } from "./index.ts"

const report = aReport({ slides: 25 })
const longReport = aReport({ slides: 100 })
const twiceAsLong = aReport({ slides: 200 })
/**
 * One slide whose whole content is a single string of equal, empty shapes.
 */
const oneTagRepeated = writeDeck({ slides: [["<p:sp/>".repeat(380_000)]] })

const stops = `<a:gs pos="0"><a:schemeClr val="tx1"/></a:gs>`.repeat(100_000)
/**
 * All 10,000 placeholders refer to the one layout shape with idx 1. Going through its 100,000
 * stops anew for each of them would take a billion steps.
 */
const heirs = writeDeck({
  slides: [Array<DeckElement>(10_000).fill(placeholder(`idx="1"`, "a"))],
  layouts: [
    {
      shapes: [
        shape({
          placeholder: `idx="1"`,
          paint: `<a:gradFill><a:gsLst>${stops}</a:gsLst></a:gradFill>`
        })
      ]
    }
  ]
})

/** What nobody can save: the archive unpacked and its XML looked through once. */
function lookThrough(deck: Uint8Array): void {
  for (const [name, bytes] of Object.entries(unzipSync(deck)))
    if (/\.(xml|rels)$/.test(name)) new SaxesParser().write(new TextDecoder().decode(bytes)).close()
}

/** From the file to slides that are ready to be drawn. */
function prepare(deck: Uint8Array): void {
  // The diagnostics go into a fresh list for every slide and are dropped.
  for (const slide of createComputedView(readPptx(deck)).slides) adaptSlide(slide, [])
}

/** Changes one slide after another, as an editor does, and prepares each anew. */
function changeSlides(deck: PptxSourceModel): void {
  for (let change = 0; change < 100; change++) {
    // The 100 changes go round the first ten slides, so both decks get the same number of changes
    // and need at least ten slides.
    const index = change % 10
    const slide = deck.slides[index]!
    // Only the changed slide and its list of shapes are new objects; the others keep their
    // identity. `deck` itself stays as it was, so changes don't add up from one round to the next.
    const slides = deck.slides.with(index, { ...slide, shapes: [...slide.shapes] })
    // Slides are asked for by number, counted from 1: index 3 asks for slide 4.
    const view = createComputedView({ ...deck, slides }, { slides: [index + 1] })
    for (const computed of view.slides) adaptSlide(computed, [])
  }
}

/**
 * Read in advance, so that `changeSlides` is timed without the reading.
 */
const shortDeck = readPptx(aReport({ slides: 10 }))
const longDeck = readPptx(aReport({ slides: 500 }))
const pictures = aReport({ slides: 1, picturesPerSlide: 2000 })
const twiceAsManyPictures = aReport({ slides: 1, picturesPerSlide: 4000 })

export default [
  {
    name: "A deck of 100 slides made ready to be drawn, against fflate and saxes",
    measure: () => timed(() => prepare(longReport)),
    limit: { times: 3, of: () => timed(() => lookThrough(longReport)) }
  },
  {
    name: "Changed slides in a deck of 500, against one of 10",
    measure: () => timed(() => changeSlides(longDeck)),
    limit: { times: 1.5, of: () => timed(() => changeSlides(shortDeck)) }
  },
  {
    name: "Twice as many slides made ready",
    // Work that grows evenly takes about twice as long for 200 slides as for 100, and work that
    // grows with the square about four times, so 2.5 tells them apart.
    measure: () => timed(() => prepare(twiceAsLong)),
    limit: { times: 2.5, of: () => timed(() => prepare(longReport)) }
  },
  {
    name: "Twice as many pictures on a slide",
    measure: () => timed(() => prepare(twiceAsManyPictures)),
    limit: { times: 2.5, of: () => timed(() => prepare(pictures)) }
  },
  {
    name: "A deck of 25 slides read, against fflate and saxes",
    measure: () => timed(() => readPptx(report)),
    limit: { times: 3, of: () => timed(() => lookThrough(report)) }
  },
  {
    name: "Twice as many slides read",
    measure: () => timed(() => readPptx(twiceAsLong)),
    limit: { times: 2.5, of: () => timed(() => readPptx(longReport)) }
  },
  {
    name: "A slide of one tag, 380,000 times",
    measure: () => timed(() => readPptx(oneTagRepeated)),
    limit: 2000
  },
  {
    name: "10,000 placeholders that inherit a gradient of 100,000 stops",
    measure: () => timed(() => prepare(heirs)),
    limit: 2000
  }
] satisfies readonly Bench[]
