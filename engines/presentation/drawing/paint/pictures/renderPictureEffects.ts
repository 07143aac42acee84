import { hexToRgb } from "../../../../office-files/index.ts"
import { createId } from "../../markup/createId.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import { round } from "../../markup/round.ts"
import type { RendererBlipEffects, RendererColor } from "../../model/RendererPaint.ts"
import type { PictureAttributes } from "./renderImageMedia.ts"

export interface PictureEffects {
  readonly attributes: PictureAttributes
  readonly definitions: readonly string[]
}

/** One standard deviation of a blur, in radii. */
const DEVIATION = 0.41

/** What changes a picture's pixels, as a filter on its element. */
export function renderPictureEffects(effects: RendererBlipEffects | undefined): PictureEffects {
  if (!effects) return { attributes: {}, definitions: [] }
  const { grayscale, biLevel, blur, lum, duotone, clrChange, alphaModFix = 100_000 } = effects
  const steps = [
    clrChange && changeColor(clrChange.clrFrom, clrChange.clrTo),
    (grayscale || biLevel || duotone) && GRAYSCALE,
    biLevel && transferColors(() => threshold(biLevel.threshold / 100_000)),
    duotone && blendBetween(duotone.color1, duotone.color2),
    lum && transferColors(() => brightness(lum.brightness / 100_000, lum.contrast / 100_000)),
    blur && `<feGaussianBlur stdDeviation="${round(emuToPixels(blur.radius) * DEVIATION)}"/>`
  ].filter(Boolean)
  const opacity = Math.min(1, Math.max(0, alphaModFix / 100_000))
  const look = opacity < 1 ? { opacity } : {}
  if (steps.length === 0) return { attributes: look, definitions: [] }
  const id = createId("effect")
  const region = blur?.grow
    ? 'x="-50%" y="-50%" width="200%" height="200%"'
    : 'x="0" y="0" width="100%" height="100%"'
  return {
    attributes: { filter: `url(#${id})`, ...look },
    definitions: [
      `<filter id="${id}" ${region} color-interpolation-filters="sRGB">${steps.join("")}</filter>`
    ]
  }
}

const LUMINANCE = "0.299 0.587 0.114 0 0"
const GRAYSCALE = `<feColorMatrix values="${LUMINANCE} ${LUMINANCE} ${LUMINANCE} 0 0 0 1 0"/>`

function transferColors(write: (channel: 0 | 1 | 2) => string): string {
  return `<feComponentTransfer><feFuncR ${write(0)}/><feFuncG ${write(1)}/><feFuncB ${write(2)}/></feComponentTransfer>`
}

/** White from the threshold on, black below: a slope so steep that no shade lies between. */
function threshold(share: number): string {
  return `type="linear" slope="255" intercept="${1 - 255 * share}"`
}

/** Contrast turns about the middle grey. "Washed out" pictures have 70 % and -70 %. */
function brightness(bright: number, contrast: number): string {
  const slope = contrast < 0 ? 1 + contrast : 1 / Math.max(0.01, 1 - contrast)
  return `type="linear" slope="${slope}" intercept="${0.5 - slope / 2 + bright / 2}"`
}

function blendBetween(dark: RendererColor, light: RendererColor): string {
  const [from, to] = [dark, light].map(({ hex }) => hexToRgb(hex).map((byte) => byte / 255))
  return transferColors((index) => `type="table" tableValues="${from![index]} ${to![index]}"`)
}

/** Only pixels of exactly that colour change, mostly to nothing: that is how a background is taken away. */
function changeColor(from: RendererColor, to: RendererColor): string {
  const wanted = hexToRgb(from.hex)
  return [
    `<feComponentTransfer in="SourceGraphic">`,
    ...["R", "G", "B"].map(
      (name, index) => `<feFunc${name} type="discrete" tableValues="${onlyByte(wanted[index]!)}"/>`
    ),
    // Opaque where all three fit.
    `</feComponentTransfer><feColorMatrix values="0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 1 1 1 0 -2" result="found"/>`,
    `<feComposite in="SourceGraphic" in2="found" operator="out" result="kept"/>`,
    `<feFlood flood-color="${to.hex}" flood-opacity="${to.alpha}"/>`,
    `<feComposite in2="found" operator="in" result="changed"/>`,
    `<feMerge><feMergeNode in="kept"/><feMergeNode in="changed"/></feMerge>`
  ].join("")
}

/** A table that is 1 for that byte alone. */
function onlyByte(wanted: number): string {
  return Array.from({ length: 256 }, (_, byte) => (byte === wanted ? 1 : 0)).join(" ")
}
