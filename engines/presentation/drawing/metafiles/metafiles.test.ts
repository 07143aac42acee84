/*
 * Tests the way of a metafile picture into a slide: preparing, storing, looking up, inlining and
 * drawing it, and the count of declared pixels that guards the conversion. The first tests run
 * whole slides through `prepareMetafiles` and `renderSlide` with one shared context, whose store
 * and warnings they then inspect. The later ones call single functions with small documents and
 * records packed by hand, where each byte offset matters.
 */
import { expect, it } from "vitest"
import { f32, i32, join, type Piece } from "../../../metafile/fixtures/pack.ts"
import {
  dib24,
  emfRecord,
  plusComment,
  plusRecord,
  writeEmf
} from "../../../metafile/fixtures/writeEmf.ts"
import { wmfRecord, writeWmf } from "../../../metafile/fixtures/writeWmf.ts"
import { uint8ArrayToBase64 } from "../../base/base64.ts"
import {
  MAX_STORE_BYTES,
  type MetafileConversion,
  MetafileConversionStore
} from "../../base/MetafileConversionStore.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { createWarningLogger } from "../fonts/WarningLogger.ts"
import type { RendererImageFill } from "../model/RendererPaint.ts"
import { aShape, aSlide } from "../svg/fixtures/sampleSlides.ts"
import { renderSlide } from "../svg/renderSlide.ts"
import { declaredBitmapPixels } from "./declared-pixels/declaredBitmapPixels.ts"
import { inlineSvgData } from "./inlineSvgData.ts"
import { namespaceSvgIds } from "./namespaceSvgIds.ts"
import { prepareMetafiles } from "./prepareMetafiles.ts"
import { MAX_BASE64_LENGTH, resolveMetafileImageSource } from "./resolveMetafileImageSource.ts"

/** A rectangle over the whole picture, in a frame twice as wide. */
const rectangle = writeEmf([emfRecord(43, i32(0, 0, 99, 49))], { frame: [0, 0, 5292, 1323] })

const page = { width: 960, height: 540 }

it("draws a metafile once converted, at its place in the frame", async () => {
  const fill = metafileFill(uint8ArrayToBase64(rectangle))
  // Both shapes have the same base64 text, which is the store's key, so one entry serves two
  // drawings.
  const slide = aSlide([aShape({ fill }), aShape({ fill })])
  const context = createRendererContext({ warningLogger: createWarningLogger("collect") })
  await prepareMetafiles([slide], context)
  const svg = await renderSlide(slide, page, context)
  expect(context.metafileConversions.size).toBe(1)
  expect(context.warningLogger.warnings).toEqual([])
  // The frame of 5292 by 1323 hundredths of a millimetre is about 200 by 50 pixels at 96 to the
  // inch, though the rectangle covers only 100 by 50. `\S*` lets the fractions pass.
  expect(
    svg.match(/<svg [^>]*viewBox="0 0 200\S* 50\S*"[^>]* width="96" height="64"/g)
  ).toHaveLength(2)
})

it("loads the converter only for new metafiles, and says why a picture is missing", async () => {
  const context = createRendererContext({ warningLogger: createWarningLogger("collect") })
  // Without a metafile in the slide, `prepareMetafiles` returns before it calls the loader.
  await prepareMetafiles(aSlide([aShape()]), context, () => Promise.reject(new Error("offline")))
  expect(context.metafileConversions.size).toBe(0)

  const slide = aSlide([aShape({ fill: metafileFill("AAAA") })])
  // The order of these calls is that of the warnings below: drawn before preparing, drawn after
  // the loader failed, and too long. The failed load is stored for the picture, so the second
  // drawing finds that reason and no longer "not-prepared".
  await renderSlide(slide, page, context)
  await prepareMetafiles(slide, context, () => Promise.reject(new Error("offline")))
  await renderSlide(slide, page, context)
  // One character over the limit, so the store isn't even asked. The type makes the message begin
  // with "WMF".
  resolveMetafileImageSource(
    "A".repeat(MAX_BASE64_LENGTH + 1),
    "image/wmf",
    context.warningLogger,
    context.metafileConversions
  )
  expect(context.warningLogger.warnings.map(({ message }) => message)).toEqual([
    "EMF conversion not-prepared: Metafile was not prepared with prepareMetafiles before rendering.",
    "EMF conversion conversion-failed: emf-converter failed to load: offline",
    "WMF conversion invalid-data: Metafile encoded input limit exceeded."
  ])
})

it("keeps converted pictures as long as they fit", () => {
  const store = new MetafileConversionStore()
  // Leaves room for exactly 100 more. The picture of 101 is kept as a failed entry, since `ok`
  // reads false and not undefined, and it doesn't use up the room that the last one needs.
  store.set("large", picture(MAX_STORE_BYTES - 100))
  store.set("too large", picture(101))
  store.set("fits", picture(100))
  expect(["large", "too large", "fits"].map((key) => store.get(key)?.ok)).toEqual([
    true,
    false,
    true
  ])
})

// The root's own width and height give way to the caller's, while its `viewBox` stays. A ">" in a
// comment or in a quoted value must not be taken for the end of a tag.
it.each([
  {
    when: "it has a size of its own",
    svg: '<svg width="9" viewBox="0 0 9 9" height="9"><g/></svg>',
    inlined: '<svg viewBox="0 0 9 9" width="4" x="&lt;"><g/></svg>'
  },
  { when: "it is empty", svg: "<svg/>", inlined: '<svg width="4" x="&lt;"></svg>' },
  {
    when: "a declaration and a comment come first",
    svg: '<?xml version="1.0"?>\n<!-- > -->\n<svg a=">"><g/></svg>',
    inlined: '<svg a=">" width="4" x="&lt;"><g/></svg>'
  }
])("inlines a document when $when", ({ svg, inlined }) => {
  expect(inlineSvgData(base64(svg), { width: 4, x: "<" })).toBe(inlined)
})

it("inlines nothing but an SVG document", () => {
  expect(() => inlineSvgData(base64("<html>"), {})).toThrow(
    "Converted metafile SVG root is invalid."
  )
  // A name outside the permitted set throws; it is not silently dropped.
  expect(() => inlineSvgData(base64("<svg/>"), { onload: "x" })).toThrow(
    "Unsupported inline SVG attribute 'onload'."
  )
})

it("moves ids and what refers to them into a namespace", () => {
  // An id, a `url(#…)` and both kinds of `href` change together. `#other` stays, as no element
  // here has that id.
  const svg =
    '<g id="g1" fill="url(#g1)"/><use href="#g1" xlink:href="#g1"/><i fill="url(#other)"/>'
  expect(namespaceSvgIds(svg, "a1-")).toBe(
    '<g id="a1-g1" fill="url(#a1-g1)"/><use href="#a1-g1" xlink:href="#a1-g1"/><i fill="url(#other)"/>'
  )
})

const bitmap = dib24([
  [1, 2, 3],
  [4, 5, 6]
]).bmi
/** An EMF+ image of 300 by 2 pixels, its data left out. */
const image = join([i32(0xdbc01002 | 0, 1, 300, 2, 0, 0, 0), new Uint8Array(4)])
/**
 * A brush that paints with an image: version, type 2, flags and wrap mode, then the fields that
 * the flags announce, then the image. `| 0` brings the version into the range of a signed integer.
 */
const texture = (flags: number, ...fields: readonly Piece[]) =>
  join([i32(0xdbc01002 | 0, 2, flags, 0), ...fields, image])

// The padding puts each bitmap where the reader looks. In the EMF record, 8 bytes of header and 40
// more lead to offset 48, which names 80, and 48 + 4 + 28 = 80. The WMF record has 6 + 22 = 28.
// The pen's flags 0x102 move its brush from 20 to 24 for the field of 0x02, then by 4 + 4 * 2 to
// 36 for the dashes. In 0x8500 the top bit says that the object goes on, and its data starts with
// the total length.
it.each([
  {
    when: "a bitmap is stretched",
    pixels: 6,
    data: writeEmf([emfRecord(81, new Uint8Array(40), i32(80), new Uint8Array(28), bitmap)])
  },
  {
    when: "an EMF+ image is an object",
    pixels: 600,
    data: writeEmf([plusComment(plusRecord(0x4008, 0x500, image))])
  },
  {
    when: "a brush paints with an image behind its matrix",
    pixels: 600,
    data: writeEmf([plusComment(plusRecord(0x4008, 0x100, texture(2, f32(1, 0, 0, 1, 0, 0))))])
  },
  {
    when: "a pen has such a brush",
    pixels: 600,
    data: writeEmf([
      plusComment(
        plusRecord(
          0x4008,
          0x200,
          i32(0xdbc01002 | 0, 0, 0x102, 0),
          f32(1),
          i32(0, 2),
          f32(1, 1),
          texture(0)
        )
      )
    ])
  },
  {
    when: "an object goes on in the next comment",
    pixels: 600,
    data: writeEmf([
      plusComment(plusRecord(0x4008, 0x8500, i32(image.length), image.subarray(0, 12))),
      plusComment(plusRecord(0x4008, 0x500, image.subarray(12)))
    ])
  },
  {
    when: "a WMF stretches a bitmap",
    pixels: 6,
    data: writeWmf([wmfRecord(0x0f43, new Uint8Array(22), bitmap)])
  },
  { when: "a WMF is cut short", pixels: 0, data: new Uint8Array(21) }
])("counts $pixels declared pixels when $when", ({ data, pixels }) => {
  expect(declaredBitmapPixels(new DataView(data.buffer, data.byteOffset, data.length))).toBe(pixels)
})

/**
 * Only the length matters to the store, so the text is no real SVG.
 */
function picture(length: number): MetafileConversion {
  return { ok: true, imageData: "A".repeat(length), mimeType: "image/svg+xml" }
}

function metafileFill(imageData: string): RendererImageFill {
  return { type: "image", imageData, mimeType: "image/emf" }
}

function base64(text: string): string {
  return uint8ArrayToBase64(new TextEncoder().encode(text))
}
