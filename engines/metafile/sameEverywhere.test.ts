/*
 * Converts the same metafiles in Node, in a browser page and in two kinds of worker, then compares
 * the resulting PNGs. The pictures and fonts are built once at the top and travel to the browser
 * as JSON, where the source of `draw` runs on them. The browser loads the converter's own modules
 * through a route that strips their types. Node and the worker without `OffscreenCanvas` must
 * agree on every value, the hosts with a canvas only closely.
 */
import { decode } from "fast-png"
import { readFileSync } from "node:fs"
import { stripTypeScriptTypes } from "node:module"
import { join as joinPath } from "node:path"
import { chromium, type Browser, type Page } from "playwright"
import { afterAll, beforeAll, expect, it, vi } from "vitest"
import { findBrowser } from "../../desktop-shell/browser/findBrowser.ts"
import { everyKind } from "./fixtures/everyKind.ts"
import { i32, join } from "./fixtures/pack.ts"
import { dib24, emfRecord, extTextOutW, writeEmf } from "./fixtures/writeEmf.ts"
import { writeFont } from "./fixtures/writeFont.ts"
import { wmfRecord, writeWmf } from "./fixtures/writeWmf.ts"
import { convertMetafileToDataUrl, GdiFontCollection } from "./index.ts"
import { EMR } from "./replay/emfRecordTypes.ts"
import { META } from "./wmf/wmfRecordTypes.ts"

// Here Node has none, whatever other packages bring along.
vi.mock("@napi-rs/canvas", () => {
  // Vitest moves this call above the imports, so whatever loads the package meets the error from
  // the start.
  throw new Error("No canvas")
})

const COPY = 0x00cc0020
const ORIGIN = "http://metafile.localhost"

const letter = {
  character: "A",
  contours: [[[50, 0] as const, [300, 700] as const, [550, 0] as const]]
}
// Text is drawn with fonts of the caller only when those that others fall back to are among them.
const fontFiles = ["Arial", "Times New Roman", "Courier New"].map((family) =>
  writeFont({ family, glyphs: [letter] })
)
const words = writeEmf([
  emfRecord(EMR.ellipse, i32(40, 5, 95, 45)),
  emfRecord(EMR.moveToEx, i32(2, 48)),
  emfRecord(EMR.lineTo, i32(97, 30)),
  extTextOutW(5, 10, "AAAA")
])
/** A bitmap of one colour, smoothly enlarged. */
function enlarged(color: number, side: number): Uint8Array {
  // The 18 fields take 72 bytes after the 8 of type and size, so the bitmap's header lies at 80
  // and its pixels, 40 bytes on, at 120.
  const { bmi, bits } = dib24(Array.from({ length: side }, () => Array(side).fill(color)))
  const fields = i32(
    0,
    0,
    -1,
    -1,
    9,
    5,
    0,
    0,
    side,
    side,
    80,
    40,
    120,
    bits.length,
    0,
    COPY,
    80,
    40
  )
  const smoothly = emfRecord(EMR.setStretchBltMode, i32(4))
  return writeEmf([smoothly, emfRecord(EMR.stretchDibits, fields, bmi, bits)])
}
/** Two colours that change their sides, in a drawing from right to left. */
const halves = dib24([[0xff0000, 0x0000ff]])
/**
 * WMF records hold their parameters last first: the window is 100 wide and 50 high, and the bitmap
 * of 2 by 1 goes to 80 by 40 at 5, 5.
 */
const mirrored = writeWmf([
  wmfRecord(META.setWindowExt, 50, 100),
  wmfRecord(META.setLayout, 1),
  wmfRecord(
    META.dibStretchBlt,
    i32(COPY),
    1,
    2,
    0,
    0,
    40,
    80,
    5,
    5,
    join([halves.bmi, halves.bits])
  )
])
// One after the other, since a canvas may still hold the picture before.
const pictures = [words, mirrored, ...everyKind, enlarged(0xff0000, 20), enlarged(0x0000ff, 3)]

let browser: Browser
let page: Page

beforeAll(async () => {
  browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  page = await browser.newPage()
  // No server runs at this origin: the empty page, the worker and each imported module are
  // answered here. The route has to stand before `goto`.
  await page.route(`${ORIGIN}/**`, async (route) => {
    const path = new URL(route.request().url()).pathname
    if (path === "/") return await route.fulfill({ contentType: "text/html", body: "" })
    const source = path === "/worker.js" ? worker : sourceOf(path)
    return await route.fulfill({ contentType: "text/javascript", body: source })
  })
  await page.goto(ORIGIN)
}, 60_000)
afterAll(() => browser.close())

function sourceOf(path: string): string {
  // Request paths count from two folders above this one, so `/engines/metafile/index.ts` finds the
  // entry module and its relative imports resolve likewise.
  const file = joinPath(import.meta.dirname, "../..", path)
  // The imports keep their `.ts` endings, which the browser accepts since the content type says
  // JavaScript.
  return stripTypeScriptTypes(readFileSync(file, "utf8"))
}

/** Runs in the page, in a worker, and in one that has no canvas, as a function of the fonts and pictures. */
const draw = `async ({ fontFiles, pictures }) => {
  const { convertMetafileToDataUrl, GdiFontCollection } = await import("/engines/metafile/index.ts")
  const fonts = new GdiFontCollection(fontFiles.map((file) => new Uint8Array(file)))
  const drawn = []
  for (const picture of pictures) {
    drawn.push(await convertMetafileToDataUrl(new Uint8Array(picture), { fonts, dpiScale: 4 }))
  }
  return drawn
}`
/**
 * The worker's name picks the variant. The canvas is taken away before a message arrives, and
 * `draw` imports the converter only then, so its modules never see one.
 */
const worker = `
if (self.name === "bare") self.OffscreenCanvas = undefined
self.onmessage = async ({ data }) => self.postMessage(await (${draw})(data))`

type Drawn = readonly (string | null)[]

async function drawnIn(host: "page" | "worker" | "bare"): Promise<Drawn> {
  // `JSON.stringify` would turn a `Uint8Array` into an object with index keys; plain arrays
  // survive, and `draw` makes bytes of them again.
  const [fonts, files] = [fontFiles, pictures].map((list) => list.map((file) => [...file]))
  const given = JSON.stringify({ fontFiles: fonts, pictures: files })
  if (host === "page") return await page.evaluate<Drawn>(`(${draw})(${given})`)
  return await page.evaluate<Drawn>(`new Promise((resolve, reject) => {
    const worker = new Worker("/worker.js", { type: "module", name: "${host}" })
    worker.onmessage = ({ data }) => resolve(data)
    worker.onerror = (event) => reject(new Error(event.message))
    worker.postMessage(${given})
  })`)
}

async function drawnHere(): Promise<Drawn> {
  const fonts = new GdiFontCollection(fontFiles)
  const drawn: (string | null)[] = []
  for (const picture of pictures) {
    drawn.push(await convertMetafileToDataUrl(picture, { fonts, dpiScale: 4 }))
  }
  return drawn
}

it("draws the same pixels in Node and wherever there is no canvas", async () => {
  expect((await drawnIn("bare")).map(pixelsOf)).toEqual((await drawnHere()).map(pixelsOf))
}, 120_000)

it("draws nearly the same on a page's canvas, in a page and in a worker", async () => {
  // Drawn once, as the measure for both hosts.
  const here = await drawnHere()
  for (const host of ["page", "worker"] as const) {
    const there = await drawnIn(host)
    const likenesses = here.map((picture, index) => likeness(picture, there[index]!))
    // The lowest value decides, so one poor picture fails the host however good the others are.
    // The message lists them all in the order of `pictures`.
    expect(Math.min(...likenesses), `${host}: ${likenesses.join(" ")}`).toBeGreaterThanOrEqual(95)
  }
}, 120_000)

function pixelsOf(url: string | null): Uint8Array | null {
  if (!url) return null
  return Uint8Array.from(decode(Buffer.from(url.slice(url.indexOf(",") + 1), "base64")).data)
}

/** From 0 to 100: how little two pictures on white differ, beside all that stands on them. */
function likeness(one: string | null, other: string | null): number {
  const [a, b] = [pixelsOf(one), pixelsOf(other)]
  // Two pictures that both came out as null count as alike, a single null as wholly different.
  if (!a || !b) return a === b ? 100 : 0
  let ink = 0
  let difference = 0
  for (let i = 0; i < a.length; i++) {
    if (i % 4 === 3) continue
    // The alpha of the same pixel: for `i` = 5, 5 - 1 + 3 = 7.
    const alpha = i - (i % 4) + 3
    // Darkness on white, weighted by alpha, so the colour of a fully transparent pixel doesn't
    // matter. Opaque black gives 255 * 255 = 65025 for each channel, and at alpha 128 it gives
    // 32640.
    const [p, q] = [(255 - a[i]!) * a[alpha]!, (255 - b[i]!) * b[alpha]!]
    ink += Math.max(p, q)
    difference += Math.abs(p - q)
  }
  // Dividing by the ink keeps a large empty background from hiding differences. Black against
  // black at alpha 128 scores 50. Two blank pictures have no ink, and the 1 in its place makes
  // them 100.
  return Math.round(100 * (1 - difference / (ink || 1)))
}
