/*
 * Replays a metafile into an SVG surface instead of pixels. The awaited work comes first: the
 * canvas module, then the images that must be decoded ahead. The replay itself then runs in one go
 * and shares its budget with the surface.
 */
import { ensureNodeCanvasModule } from "../host.ts"
import { preDecodeImages } from "../plus-images/preDecodeImages.ts"
import { ConversionBudget } from "../replay/ConversionBudget.ts"
import { createRasterSurface } from "../software-canvas/createRasterSurface.ts"
import { SvgContext } from "../svg/SvgContext.ts"
import { MAX_METAFILE_RECURSION, type ConversionOptions } from "./ConversionOptions.ts"
import { replayMetafile } from "./replayMetafile.ts"

/**
 * Counts the prefixes made here, so that documents without an `idPrefix` of their own get `emf1-`,
 * `emf2-` and so on, and their ids differ on one page.
 */
let documents = 0

/** The picture as an SVG surface that is ready for its tree, or null when there is nothing to draw. */
export async function replayToSvgContext(
  bytes: Uint8Array,
  options: ConversionOptions = {},
  recursionDepth = 0
): Promise<SvgContext | null> {
  await ensureNodeCanvasModule()
  if (recursionDepth > MAX_METAFILE_RECURSION) return null
  const idPrefix = options.idPrefix ?? `emf${++documents}-`
  const { exactRasterOps, imageResampling } = options
  const budget = new ConversionBudget()
  const decodedImages = await preDecodeImages(
    bytes,
    budget,
    imageResampling === "exact" ? "all" : "textures"
  )
  // The shadow is a function, so no raster surface is made until it is called. An `exactRasterOps`
  // left undefined still gets one.
  const played = replayMetafile(
    bytes,
    ({ w, h }) =>
      new SvgContext(w, h, {
        idPrefix,
        budget,
        imageResampling,
        shadow: exactRasterOps === false ? undefined : () => createRasterSurface(w, h, budget)
      }),
    { ...options, budget, decodedImages, recursionDepth }
  )
  return played?.surface ?? null
}
