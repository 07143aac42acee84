import type { DeviceFont } from "./DeviceFont.ts"
import type { DeviceLogFont } from "./DeviceLogFont.ts"
import { parseFontFile } from "./files/parseFontFile.ts"
import { parseRasterFonts, type BitmapFace } from "./files/parseRasterFonts.ts"
import type { TrueTypeFace } from "./files/parseTrueTypeFace.ts"
import { FONT_SUBSTITUTES } from "./fontSubstitutes.ts"
import { pickRaster } from "./pickRasterFace.ts"
import { RasterRealizedFont } from "./RasterRealizedFont.ts"
import { RealizedFont, type Smoothing } from "./RealizedFont.ts"
import { resolvePpem } from "./resolvePpem.ts"

const QUALITY = { notAntialiased: 3, antialiased: 4, clearType: 5, clearTypeNatural: 6 } as const
const GASP_DOGRAY = 2
const PITCH = { roman: 0x10, modern: 0x30, fixed: 1 } as const
const BOLD = 600
const NORMAL = 400
const SHELL_DIALOG = "ms shell dlg"
/** A picture that asks for more sizes gets them anew each time. */
const MOST_REALIZED = 256
const LARGEST_PPEM = 10_000

/**
 * The faces of the font files that a caller gives. Asked for a font, it picks a face as the mapper of GDI
 * does and settles its size. It may serve many conversions, and is faster the longer it does.
 */
export class GdiFontCollection {
  readonly families = new Map<string, TrueTypeFace[]>()
  readonly rasterFamilies = new Map<string, BitmapFace[]>()
  readonly realized = new Map<string, RealizedFont>()
  readonly defaultSmoothing: Smoothing

  constructor(
    sources: readonly (ArrayBuffer | ArrayBufferView)[],
    defaultSmoothing: Smoothing = "cleartype"
  ) {
    this.defaultSmoothing = defaultSmoothing
    for (const face of sources.flatMap(parseRasterFonts)) {
      const name = familyKey(face.family)
      this.rasterFamilies.set(name, [...(this.rasterFamilies.get(name) ?? []), face])
    }
    for (const face of sources.flatMap(parseFontFile)) {
      const names = [face.family, face.typoFamily, face.fullName].map(familyKey)
      for (const name of new Set(names)) {
        if (name) this.families.set(name, [...(this.families.get(name) ?? []), face])
      }
    }
  }

  /** Null when no face serves, not even as a stand-in. */
  realize(
    spec: DeviceLogFont,
    fontFamilyMap?: Readonly<Record<string, string>>
  ): DeviceFont | null {
    const name = familyKey(spec.face)
    const bitmaps = this.rasterFamilies.get(name) ?? this.rasterFamilies.get(substituteOf(name))
    const wantsOutlines = spec.gdiPlus || spec.isTurned || this.families.has(name)
    if (bitmaps && !wantsOutlines) return this.realizeRaster(bitmaps, spec)
    return this.#realizeOutlines(spec, fontFamilyMap)
  }

  #realizeOutlines(
    spec: DeviceLogFont,
    fontFamilyMap?: Readonly<Record<string, string>>
  ): RealizedFont | null {
    const faces = this.familyFaces(spec.face, spec.pitchAndFamily, fontFamilyMap)
    if (!faces) return null
    const ttf = closestFace(faces, spec)
    const ppem = spec.gdiPlus ? Math.abs(spec.height) : this.#ppemFor(ttf, spec)
    if (!(ppem > 0 && ppem <= LARGEST_PPEM)) return null
    const wanted = {
      ttf,
      ppem,
      mode: this.modeFor(ttf, spec.quality, ppem),
      gdiPlus: spec.gdiPlus === true,
      stretchWidth: ttf.xAvgCharWidth > 0 ? spec.width : 0,
      syntheticBold: spec.weight >= BOLD && ttf.weight < BOLD,
      syntheticItalic: spec.italic && !ttf.isItalic
    }
    const key = JSON.stringify({ ...wanted, ttf: `${ttf.fullName}|${faces.indexOf(ttf)}` })
    const known = this.realized.get(key)
    if (known?.ttf === ttf) return known
    if (this.realized.size >= MOST_REALIZED) this.realized.clear()
    const font = new RealizedFont(wanted)
    this.realized.set(key, font)
    return font
  }

  #ppemFor(ttf: TrueTypeFace, spec: DeviceLogFont): number {
    const ppem = resolvePpem(ttf, spec.height)
    if (familyKey(spec.face) !== SHELL_DIALOG) return ppem
    const cell = Math.round(((ttf.winAscent + ttf.winDescent) * ppem) / ttf.unitsPerEm)
    return this.shellDlgPpem(spec, cell) || ppem
  }

  /** Small dialog text keeps the size of the old screen font that it replaced; 0 for text that does not. */
  shellDlgPpem({ height, weight }: DeviceLogFont, ttCell: number): number {
    const faces = this.rasterFamilies.get("ms sans serif")
    const picked = faces && height !== 0 ? pickRaster(faces, height, weight || NORMAL, 0) : null
    if (picked?.scale !== 1) return 0
    const { pixHeight, internalLeading } = picked.face
    return pixHeight <= 16 && pixHeight <= ttCell + 1 ? pixHeight - internalLeading : 0
  }

  realizeRaster(faces: readonly BitmapFace[], spec: DeviceLogFont): RasterRealizedFont | null {
    const picked = pickRaster(faces, spec.height, spec.weight || NORMAL, Math.max(0, spec.width))
    if (!picked) return null
    const { face, scale, scaleX } = picked
    const isBold = spec.weight >= BOLD && face.weight < BOLD
    return new RasterRealizedFont(face, scale, isBold, scaleX, spec.italic && !face.italic)
  }

  /** The faces that a name stands for: its own, a stand-in, or the common ones of its kind. */
  familyFaces(
    face: string,
    pitchAndFamily: number,
    fontFamilyMap: Readonly<Record<string, string>> = {}
  ): readonly TrueTypeFace[] | null {
    const facesOf = (name: string) => {
      const mapped = Object.hasOwn(fontFamilyMap, name) ? fontFamilyMap[name]! : ""
      const standIn = familyKey(mapped.replaceAll(/^["']|["']$/g, ""))
      return this.families.get(name) ?? this.families.get(standIn)
    }
    const name = familyKey(face)
    return (
      facesOf(name) ??
      facesOf(substituteOf(name)) ??
      // Few machines have these under their own names, so the caller's stand-ins count here too.
      facesOf(kindOfFace(pitchAndFamily)) ??
      null
    )
  }

  /** How the edges of letters look: by the request, then by what the font says of small sizes. */
  modeFor(
    font: Pick<TrueTypeFace, "gasp">,
    quality: number,
    ppem: number,
    ignoreGasp = false
  ): Smoothing {
    const mode = this.#requestedMode(quality)
    if (mode !== "gray" || ignoreGasp) return mode
    const range = font.gasp.find(({ maxPpem }) => maxPpem >= ppem)
    return range && !(range.behavior & GASP_DOGRAY) ? "mono" : "gray"
  }

  #requestedMode(quality: number): Smoothing {
    switch (quality) {
      case QUALITY.notAntialiased:
        return "mono"
      case QUALITY.antialiased:
        return "gray"
      case QUALITY.clearType:
      case QUALITY.clearTypeNatural:
        return "cleartype"
      default:
        return this.defaultSmoothing
    }
  }
}

function familyKey(name: string): string {
  return name.trim().toLowerCase()
}

function substituteOf(name: string): string {
  return FONT_SUBSTITUTES.get(name) ?? ""
}

function kindOfFace(pitchAndFamily: number): string {
  const family = pitchAndFamily & 0xf0
  if (family === PITCH.roman) return "times new roman"
  const isFixed = family === PITCH.modern || (pitchAndFamily & 3) === PITCH.fixed
  return isFixed ? "courier new" : "arial"
}

/** A slant is harder to imitate than a weight. */
function closestFace(
  faces: readonly TrueTypeFace[],
  { weight, italic }: DeviceLogFont
): TrueTypeFace {
  const distance = (face: TrueTypeFace) =>
    Math.abs(face.weight - (weight || NORMAL)) + (face.isItalic === italic ? 0 : 10_000)
  return faces.reduce((best, face) => (distance(face) < distance(best) ? face : best))
}
