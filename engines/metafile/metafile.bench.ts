/*
 * Times conversions of generated clip art, each against a reference run and a factor: rtf.js for
 * SVG, resvg for PNG, and a picture half as long for growth. What the runs share is made once
 * while the module loads, so it stays out of the timings. Order counts there: the page that rtf.js
 * draws on comes before its bundle, and initWasm before the first Resvg.
 */
import { initWasm, Resvg } from "@resvg/resvg-wasm"
import { readFileSync } from "node:fs"
import { createRequire } from "node:module"
import { timed, type Bench } from "#scripts/measure.ts"
import { clipArt } from "./fixtures/clipArt.ts"
import { convertMetafileToDataUrl, convertMetafileToSvg } from "./index.ts"

/** What rtf.js needs of a page: elements that it fills, and their markup. */
class PageElement {
  readonly style = {}
  readonly #tag: string
  readonly #attrs: string[] = []
  readonly #children: { readonly outerHTML: string }[] = []

  constructor(tag: string) {
    this.#tag = tag
  }
  setAttribute(name: string, value: unknown): void {
    this.#attrs.push(` ${name}="${String(value)}"`)
  }
  setAttributeNS(_: string, name: string, value: unknown): void {
    this.setAttribute(name, value)
  }
  appendChild(child: { readonly outerHTML: string }): void {
    this.#children.push(child)
  }
  getBBox(): { readonly x: 0; readonly y: 0; readonly width: 9; readonly height: 9 } {
    return { x: 0, y: 0, width: 9, height: 9 }
  }
  /**
   * Children give their markup only now, so one that was filled after it was appended still shows
   * whole.
   */
  get outerHTML(): string {
    const inside = this.#children.map((child) => child.outerHTML).join("")
    return `<${this.#tag}${this.#attrs.join("")}>${inside}</${this.#tag}>`
  }
}

interface WmfJs {
  loggingEnabled(enabled: boolean): void
  readonly Renderer: new (data: ArrayBuffer) => {
    render(size: object): { readonly outerHTML: string }
  }
}

Object.assign(globalThis, {
  window: globalThis,
  document: {
    createElementNS: (_: string, tag: string) => new PageElement(tag),
    createElement: (tag: string) => new PageElement(tag),
    createTextNode: (text: string) => ({ outerHTML: text }),
    body: new PageElement("body")
  }
})
const require = createRequire(import.meta.url)
const wmfJs = require("rtf.js/dist/WMFJS.bundle.js") as WmfJs
wmfJs.loggingEnabled(false)

await initWasm(readFileSync(require.resolve("@resvg/resvg-wasm/index_bg.wasm")))

const picture = clipArt(400)
/**
 * Converted beforehand, so resvg is timed on drawing alone, while the run against it starts from
 * the metafile.
 */
const pictureAsSvg = (await convertMetafileToSvg(picture)) ?? ""
const longPicture = clipArt(4000)
const twiceAsLong = clipArt(8000)
const size = { width: "768px", height: "576px", xExt: 768, yExt: 576, mapMode: 8 }

export default [
  {
    name: "WMF to SVG, against rtf.js",
    measure: () => timed(() => convertMetafileToSvg(picture)),
    limit: {
      times: 3,
      // The renderer takes an ArrayBuffer; slice copies the picture into one that holds nothing
      // else.
      of: () => timed(() => new wmfJs.Renderer(picture.slice().buffer).render(size).outerHTML)
    }
  },
  {
    name: "PNG of 800 pixels without a canvas, against resvg",
    measure: () => timed(() => convertMetafileToDataUrl(picture, { dpiScale: 4, maxWidth: 800 })),
    limit: {
      times: 3,
      of: () =>
        timed(() =>
          new Resvg(pictureAsSvg, { fitTo: { mode: "width", value: 800 } }).render().asPng()
        )
    }
  },
  {
    name: "WMF to SVG, twice as many records",
    // Work in step with the records would take 2 times as long and work with their square 4 times,
    // so 2.5 tells them apart.
    measure: () => timed(() => convertMetafileToSvg(twiceAsLong)),
    limit: { times: 2.5, of: () => timed(() => convertMetafileToSvg(longPicture)) }
  }
] satisfies readonly Bench[]
