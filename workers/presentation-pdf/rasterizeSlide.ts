import { Resvg } from "@resvg/resvg-wasm"
import { leaveOutUndrawable } from "./leaveOutUndrawable.ts"
import type { Pixels } from "./packPixels.ts"
import { prepareSvg } from "./prepareSvg.ts"

/** Pixels of the picture for each of the slide, 192 to the inch. */
export const PRESENTATION_PDF_PIXEL_RATIO = 2
/** Posters are drawn a little coarser. */
const MOST_PIXELS = 20_000_000

export interface RasterizedSlide {
  /** Of the slide, in its own pixels. */
  readonly width: number
  readonly height: number
  readonly pixels: Pixels
}

export function rasterizeSlide(svg: string, fontFiles: readonly Uint8Array[]): RasterizedSlide {
  const [, width = 0, height = 0] =
    /^<svg [^>]*?width="([\d.]+)" height="([\d.]+)"/.exec(svg)?.map(Number) ?? []
  const zoom = Math.min(PRESENTATION_PDF_PIXEL_RATIO, Math.sqrt(MOST_PIXELS / (width * height)))
  const prepared = prepareSvg(svg)
  const tryToDraw = (part: string) => drawUnlessItGivesUp(part, zoom, fontFiles)
  const pixels =
    tryToDraw(prepared) ??
    draw(
      leaveOutUndrawable(prepared, (part) => tryToDraw(part) !== undefined),
      zoom,
      fontFiles
    )
  return { width, height, pixels }
}

/** Undefined when the rasteriser gave up, which it does on some elements of odd sizes and in odd places. */
function drawUnlessItGivesUp(
  svg: string,
  zoom: number,
  fontFiles: readonly Uint8Array[]
): Pixels | undefined {
  try {
    return draw(svg, zoom, fontFiles)
  } catch (error) {
    if (error instanceof WebAssembly.RuntimeError) return undefined
    throw error
  }
}

function draw(svg: string, zoom: number, fontFiles: readonly Uint8Array[]): Pixels {
  const resvg = new Resvg(svg, {
    fitTo: { mode: "zoom", value: zoom },
    background: "#ffffff",
    font: {
      fontBuffers: [...fontFiles],
      defaultFontFamily: "Carlito",
      serifFamily: "Carlito",
      sansSerifFamily: "Carlito",
      monospaceFamily: "Liberation Mono"
    }
  })
  try {
    const image = resvg.render()
    try {
      return { width: image.width, height: image.height, rgba: image.pixels }
    } finally {
      release(image)
    }
  } finally {
    release(resvg)
  }
}

/** After a trap of the module not even this works, but the trap is what has to be told. */
function release(object: { free(): void }): void {
  try {
    object.free()
  } catch {
    return
  }
}
