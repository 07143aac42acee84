/*
 * Tests the export mostly from end to end: a deck is written, sent as a request, and the PDF that
 * comes back is read for its texts, page sizes and pixels. Steps whose details a finished PDF
 * would hide are called directly, with short markup or a few made-up pixels. Fonts and the
 * rasteriser are the real files from node_modules, while emoji and shrunk pictures come from
 * functions that a test can replace. Many places are given in pixels of the slide's picture, which
 * has 192 to the inch.
 */
import { readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { createPresentationFontLoader, type TextLine } from "#engines/presentation/index.ts"
import { provideTestModules } from "../../engines/presentation/drawing/fonts/fixtures/readFonts.ts"
import {
  chart,
  group,
  picture,
  shape,
  textBox
} from "../../engines/presentation/fixtures/deckElements.ts"
import { type Deck, writeDeck } from "../../engines/presentation/fixtures/writeDeck.ts"
import { OMITTED_PICTURE_HREF } from "../presentation-limits/omittedPicture.ts"
import { answerPdfRequest } from "./answerPdfRequest.ts"
import { createPresentationPdf } from "./createPresentationPdf.ts"
import type { PdfExportHost } from "./exportPresentationPdf.ts"
import { readPdfPages } from "./fixtures/readPdfPages.ts"
import { unpackPixels } from "./fixtures/unpackPixels.ts"
import { leaveOutUndrawable } from "./leaveOutUndrawable.ts"
import { normalizeTextElement } from "./normalizeTextElement.ts"
import { packPixels } from "./packPixels.ts"
import { type DrawEmoji, type DrawnEmoji, withEmojiPictures } from "./withEmojiPictures.ts"
import { withSmallPictures } from "./withSmallPictures.ts"

provideTestModules()
const readBytes = (path: string) => Promise.resolve(new Uint8Array(readFileSync(path)))
/**
 * With null for emoji and shrunk pictures, a test gets neither unless it puts in a function of its
 * own.
 */
const host: PdfExportHost = {
  loadFonts: createPresentationFontLoader(({ path }) => readBytes(path)),
  loadSystemFont: () => Promise.resolve(null),
  drawEmoji: () => Promise.resolve(null),
  shrinkPicture: () => Promise.resolve(null),
  rasterizer: new Uint8Array(readFileSync("node_modules/@resvg/resvg-wasm/index_bg.wasm"))
}

it("makes a page for each slide, with its picture and all of its text", async () => {
  const sales = { type: "barChart", categories: ["Nord & Süd"], series: { Umsatz: [3] } }
  const { title, pages } = await exportDeck(
    {
      size: [10, 7.5],
      slides: [
        [textBox("Hello, world"), textBox("통계학 😀"), textBox("שלום 👍🏽 דלי")],
        [group([shape({ text: "inside", turn: 'rot="5400000"' })]), chart(sales)],
        [
          shape({
            paint: '<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>',
            at: [0, 0, 10, 7.5]
          })
        ]
      ]
    },
    "Quarter"
  )
  expect(title).toBe("Quarter")
  expect(pages.map(({ width, height }) => [width, height])).toEqual([
    [720, 540],
    [720, 540],
    [720, 540]
  ])
  // Readers turn round what runs from right to left.
  expect(pages[0]!.texts).toEqual(["Hello, world", "통계학 😀", "ילד 🏽👍 םולש"])
  // The chart may write labels of its own, so other texts are allowed here, and so is another
  // order.
  expect(pages[1]!.texts).toEqual(expect.arrayContaining(["inside", "Nord & Süd", "Umsatz"]))
  expect(pages[2]!.texts).toEqual([])
  const { picture } = pages[2]!
  expect([picture.width, picture.height]).toEqual([1920, 1440])
  // The first byte of the pixel in row 720 and column 960, the middle of 1920 by 1440, with three
  // bytes a pixel.
  const middle = 3 * (720 * 1920 + 960)
  expect([...unpackPixels(picture).subarray(middle, middle + 3)]).toEqual([255, 0, 0])
})

it("leaves out a slide whose part is missing", async () => {
  // Two slides go in and one page has to come out: the gap must not fail the whole export.
  const parts = { "ppt/slides/slide1.xml": null }
  const { pages } = await exportDeck({ slides: [[], [textBox("Second")]], parts }, "")
  expect(pages.map(({ texts }) => texts)).toEqual([["Second"]])
})

it("leaves out what its rasteriser gives up on: a soft shape far outside the slide", async () => {
  const red = '<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>'
  const soft = '<a:effectLst><a:softEdge rad="12700"/></a:effectLst>'
  const near = shape({ paint: red, at: [4, 3, 2, 2] })
  const far = shape({ paint: red + soft, at: [60, 3, 2, 2] })
  // Both shapes are in one group, so that losing the group as a whole would show. The near one
  // covers 4 to 6 inches across and 3 to 5 down, and the slide's middle, at 5 and 3.75, lies in
  // it.
  const { pages } = await exportDeck({ size: [10, 7.5], slides: [[group([far, near])]] }, "")
  const middle = 3 * (720 * 1920 + 960)
  const pixels = unpackPixels(pages[0]!.picture)
  expect([...pixels.subarray(middle, middle + 3)]).toEqual([255, 0, 0])
})

it("draws pictures with no more pixels than are seen, and grey where there are still too many", async () => {
  const image = (size: readonly [number, number], width: number) =>
    `<image href="${pngAddress(...size)}" width="${width}" height="${width / 2}"/>`
  const asked: (readonly number[])[] = []
  const svg = await withSmallPictures(
    image([8000, 4000], 100) +
      image([8000, 4000], 480) +
      image([30000, 15000], 9) +
      image([9, 9], 9) +
      image([8000, 6000], 8000).repeat(4),
    (_, from, to) => {
      asked.push([from.width, to.width, to.height])
      return Promise.resolve(from.width === 8000 ? new Uint8Array([1, 2, 3]) : null)
    }
  )
  // The picture shown at widths of 100 and 480 is asked for once, with twice the larger width: 960
  // by 480. The one of 9 by 9 is small enough, and those shown at 8000 have no pixels to spare, so
  // neither is asked about.
  expect(asked).toEqual([
    [8000, 960, 480],
    [30000, 18, 9]
  ])
  // The bytes 1, 2, 3 are AQID in base64. The picture for which null came back is left out, the
  // small one keeps its address, and the four of 48 million pixels each are left out without
  // having been asked about.
  expect(Array.from(svg.matchAll(/href="([^"]*)/g), ([, address]) => address)).toEqual([
    "data:image/png;base64,AQID",
    "data:image/png;base64,AQID",
    OMITTED_PICTURE_HREF,
    pngAddress(9, 9),
    ...Array.from({ length: 4 }, () => OMITTED_PICTURE_HREF)
  ])
})

function pngAddress(width: number, height: number): string {
  // Only the start of a PNG, with the width at byte 16 and the height at byte 20, highest byte
  // first. That is enough for code that reads the size, but there is nothing to decode.
  const head = Buffer.alloc(30)
  head.set([0x89, 0x50, 0x4e, 0x47])
  head.writeUInt32BE(width, 16)
  head.writeUInt32BE(height, 20)
  return `data:image/png;base64,${head.toString("base64")}`
}

it("finds the elements that can't be drawn among the others", () => {
  // The inner group with the copy fails as well as the bad one, and a group that has lost all its
  // children goes, too.
  const copied = '<g><g><use/></g><g id="bad"/></g>'
  // Only the first path goes. The second has a closing bracket within quotes, which must not be
  // taken for the end of its tag.
  const mixed = '<g><path d="bad"/><path d=">"/></g>'
  // The defs and the element right behind them count as the background, which is kept without
  // being tried.
  const svg = `<svg><defs><g/></defs><g/><path/>${copied}${mixed}<rect/></svg>`
  expect(leaveOutUndrawable(svg, (part) => !/bad|<use\/><\/g>/.test(part))).toBe(
    '<svg><defs><g/></defs><g/><path/><g><path d=">"/></g><rect/></svg>'
  )
})

it.each(["none", "xy"])(
  "repeats a picture without seams between its tiles, flipped: %s",
  async (flip) => {
    // The constant stands further down, which works because this runs only after the whole module
    // has been evaluated.
    const black = Buffer.from(BLACK_DOT, "base64")
    // A third of the dot's size in pixels lies between two pixels of the slide's picture.
    const fill = `<a:tile sx="3333300" sy="3333300" flip="${flip}" algn="tl"/>`
    const wall = picture(black, "image/png", { at: [0, 0, 10, 7.5], fill })
    const { pages } = await exportDeck({ size: [10, 7.5], slides: [[wall]] }, "")
    // Looks at the first 1900 pixels of the top row: a seam would let some white through and lift
    // the maximum above 0.
    expect(Math.max(...unpackPixels(pages[0]!.picture).subarray(0, 3 * 1900))).toBe(0)
  }
)

it("shows an emoji as this machine draws it, where the text has it, and finds it as text", async () => {
  const asked: DrawnEmoji[] = []
  const drawEmoji: DrawEmoji = (emoji) => {
    asked.push(emoji)
    // A square as wide as the font size that stands on the baseline, since y counts downwards from
    // there.
    const [width, height] = [emoji.fontSize, emoji.fontSize]
    return Promise.resolve({
      png: Buffer.from(BLACK_DOT, "base64"),
      x: 0,
      y: -height,
      width,
      height
    })
  }
  const red = '<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>'
  const run = `<a:r><a:rPr sz="7200">${red}</a:rPr><a:t>👩‍⚕️👩‍⚕️</a:t></a:r>`
  const nurses = shape({ at: [1, 1, 8, 2], textXml: `<a:bodyPr/><a:lstStyle/><a:p>${run}</a:p>` })
  const { pages } = await exportDeck({ slides: [[nurses]] }, "", { ...host, drawEmoji })
  expect(pages[0]!.texts).toEqual(["👩‍⚕️👩‍⚕️"])
  // The same emoji in the same style is drawn once, though the text has it twice. Its 72 points
  // are 96 pixels.
  expect(asked).toEqual([
    { text: "👩‍⚕️", fontSize: 96, isItalic: false, color: "#FF0000", opacity: 1 }
  ])
  const { width } = pages[0]!.picture
  const pixels = unpackPixels(pages[0]!.picture)
  // Reads the red channel alone: the white ground and the red of the text both have 255 there, so
  // 0 can only come from the dot.
  const isBlack = (x: number, y: number) => pixels[3 * (width * y + x)] === 0
  // The text begins a tenth of an inch within its box.
  const [left, middle, advance] = [2 * 96 * 1.1, 300, 2 * 96 * 1.37]
  // Three pixels to either side of each edge. The first picture goes from about 211 to 403, the
  // second from 474 to 666, and the gap between them has to stay light.
  const edges = [left, left + 192, left + advance, left + advance + 192].flatMap((edge) => [
    isBlack(Math.round(edge - 3), middle),
    isBlack(Math.round(edge + 3), middle)
  ])
  expect(edges).toEqual([false, true, true, false, false, true, true, false])
})

it("puts pictures of emoji where their letters stood, raised and turned ones too", async () => {
  const bullet = '<tspan font-size="18pt">👉</tspan>'
  const raised = '<tspan x="40" font-size="16" fill-opacity="0.5" baseline-shift="6">🍀</tspan>'
  const text = `<text x="5" y="20" transform="rotate(9)">${bullet}${raised}<tspan>a</tspan></text>`
  const sizes: number[] = []
  const svg = await withEmojiPictures(`<svg>${text}</svg>`, ({ fontSize, opacity }) => {
    sizes.push(fontSize, opacity)
    return Promise.resolve({ png: new Uint8Array(3), x: 1, y: -9, width: 10, height: 11 })
  })
  // 18 points become 24 pixels, and a run without an opacity counts as opaque.
  expect(sizes).toEqual([24, 1, 16, 0.5])
  const picture = 'x="1" y="-9" width="10" height="11" href="data:image/png;base64,AAAA"/>'
  // The bullet has no x and takes the 5 of its text; the raised run has its own 40 and stands at
  // 20 - 6 = 14. The text's transform is repeated on the group, so that the pictures turn with the
  // words.
  expect(svg).toBe(
    '<svg><text x="5" y="20" transform="rotate(9)"><tspan>a</tspan></text><g transform="rotate(9)">' +
      '<use href="#emoji-0" x="5" y="20"/><use href="#emoji-1" x="40" y="14"/></g>' +
      `<defs><image id="emoji-0" ${picture}<image id="emoji-1" ${picture}</defs></svg>`
  )
})

it("hands on no notes that stand beside the slide", async () => {
  // Each box is 3 inches wide, so the one at -2.9 still reaches 0.1 inch into the slide. It is
  // left out all the same, as its text ends before the edge.
  const places = [-4, -2.9, 9.5, 10.1].map((x) => textBox(`at ${x}`, { at: [x, 1, 3, 1] }))
  const below = textBox("below", { at: [1, 7.6, 3, 1] })
  const { pages } = await exportDeck({ size: [10, 7.5], slides: [[...places, below]] }, "")
  expect(pages[0]!.texts).toEqual(["at 9.5"])
})

it("tells readers the words of a slanted line, whose letters they would take for lines", async () => {
  const turned = shape({ text: "two words", turn: 'rot="2700000"' })
  const { pages } = await exportDeck({ slides: [[turned, textBox("a straight line")]] }, "")
  // The slanted line comes in pieces, with the blank as one of them, while the straight one stays
  // whole and is not among the told words.
  expect(pages[0]!.texts).toEqual(["two", " ", "words", "a straight line"])
  expect(pages[0]!.toldWords).toEqual(["two", " ", "words"])
})

it("lays as much text over a slide as there is", async () => {
  const line: TextLine = {
    text: "a",
    isRightToLeft: false,
    x: 0,
    baseline: 9,
    width: 9,
    fontSize: 9,
    matrix: [1, 0, 0, 1, 0, 0]
  }
  const picture = await packPixels({ width: 1, height: 1, rgba: new Uint8Array(4) })
  // So many that handing them over as the arguments of a single call could overflow the stack.
  const textLines = Array.from({ length: 100_000 }, () => line)
  const slide = { width: 9, height: 9, picture, textLines }
  const [font] = await host.loadFonts(["node_modules/dejavu-fonts-ttf/ttf/DejaVuSans.ttf"])
  expect((await createPresentationPdf([slide], font!.data)).length).toBeGreaterThan(0)
})

it("packs pictures without losing a pixel", async () => {
  // A row has 2100 bytes of colour, which makes bands of 477 rows. The 900 rows thus need two
  // bands, and the first row of the second is compared with the last of the first.
  const size = { width: 700, height: 900 }
  // Stretches of 4096 values take turns: one of noise, then two that repeat every 2800 values,
  // which is one row. So some rows equal the one above and others don't.
  const rgba = Uint8Array.from({ length: 700 * 900 * 4 }, (_, at) =>
    at % 4 === 3 ? 255 : (at >> 12) % 3 === 0 ? (at * 7919) >> 5 : at % 2800
  )
  const packed = await packPixels({ ...size, rgba })
  const rgb = unpackPixels(packed)
  // Skips the alpha of the source: value 7 is the green of pixel 2, which stands at 2 * 4 + 1 = 9.
  expect(rgb.every((value, at) => value === rgba[Math.floor(at / 3) * 4 + (at % 3)])).toBe(true)
})

it("says why there is no PDF", async () => {
  // Nine zero bytes are no archive, which is noticed before any font is loaded.
  expect(await answerPdfRequest({ pptx: new ArrayBuffer(9) }, host)).toEqual({
    status: "error",
    message: "XLSX archive has no valid ZIP central directory."
  })
  const pptx = writeDeck({ slides: [[]] }).slice().buffer
  // The export looks for its text font by name among the loaded faces, so an empty list makes it
  // fail there.
  const withoutFonts = { ...host, loadFonts: () => Promise.resolve([]) }
  expect(await answerPdfRequest({ pptx }, withoutFonts)).toEqual({
    status: "error",
    message: "The PDF text font could not be loaded."
  })
})

it("writes text with a line under and one through it twice", () => {
  const both = '<tspan fill="#000" text-decoration="underline line-through">a</tspan>'
  const other = '<tspan fill-opacity="0.5" text-decoration="underline">b</tspan>'
  expect(normalizeTextElement(`<text x="1">${other}</text>`)).toBe(`<text x="1">${other}</text>`)
  // In the second copy the other runs keep their place but turn invisible and lose their own
  // lines, so that nothing of them is drawn twice.
  expect(normalizeTextElement(`<text x="1">${both}${other}<tspan>c</tspan></text>`)).toBe(
    '<text x="1"><tspan fill="#000" text-decoration="underline">a</tspan>' +
      `${other}<tspan>c</tspan></text>` +
      '<text aria-hidden="true" x="1"><tspan fill="#000" text-decoration="line-through">a</tspan>' +
      '<tspan fill-opacity="0">b</tspan><tspan fill-opacity="0">c</tspan></text>'
  )
})

/** A picture of one pixel. */
const BLACK_DOT =
  "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNgAAAAAgABSK+kcQAAAABJRU5ErkJggg=="

async function exportDeck(deck: Deck, title: string, from = host) {
  const pptx = writeDeck(deck).slice().buffer
  const answer = await answerPdfRequest({ pptx, title }, from)
  // Thrown again, so that a test fails with the reason and not over missing pages.
  if (answer.status === "error") throw new Error(answer.message)
  return await readPdfPages(answer.pdf)
}
