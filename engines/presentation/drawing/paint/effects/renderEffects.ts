/*
 * Turns an element's effects into SVG: a filter for the drawing itself, and copies that lie
 * beneath it. Inner shadow, soft edge and glow are gathered as steps of one filter, while outer
 * shadow and reflection become copies with definitions of their own. A copy is placed in the
 * effect's space, then carried into the element's box, where its filter region and mask are
 * measured. The attributes point to ids in `filterDefs`, so they work only with those definitions
 * in the same document.
 */
import { type Emu, hexToRgb } from "../../../../office-files/index.ts"
import { createId } from "../../markup/createId.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import { type Matrix, multiplyMatrices, toRadians, writeMatrix } from "../../markup/matrix.ts"
import { round } from "../../markup/round.ts"
import type {
  EffectCopy,
  RendererColor,
  RendererEffects,
  RendererOuterShadow,
  RendererReflection
} from "../../model/RendererPaint.ts"
import type { RendererTransform } from "../../model/RendererSlide.ts"
import { gradientVector } from "../fills/gradientVector.ts"
import { writeStop } from "../fills/renderGradientDefs.ts"
import { copyMatrix } from "./copyMatrix.ts"
import { type EffectSpace, effectSpace } from "./effectSpace.ts"
import { type EffectBox, filterRegion, transformedBox } from "./filterRegion.ts"
import { type EffectsResult, NO_EFFECTS } from "./renderEffectGroup.ts"

/** One standard deviation of a blur, in radii: as wide as what PowerPoint draws. */
const DEVIATION = 0.41
/** Of blurs, in pixels: twice as much as PowerPoint offers. Filters take room and time for what they reach. */
const LARGEST_RADIUS = 400

/**
 * The filters and copies that make an element's effects. Without a box the filters' regions are shares of
 * what is drawn, which may be larger than the element's frame.
 */
export function renderEffects(
  effects: RendererEffects | null,
  transform: RendererTransform,
  box?: EffectBox
): EffectsResult {
  if (!effects) return NO_EFFECTS
  const filter = renderFilter(effects, transform, box)
  const shadow = effects.outerShadow && renderShadow(effects.outerShadow, transform, box)
  const reflection = effects.reflection && renderReflection(effects.reflection, transform, box)
  // The order is that of drawing: the reflection lies above the shadow.
  const copies = [shadow, reflection].filter((copy) => copy !== undefined)
  return {
    filterAttr: filter ? filter.attribute : "",
    copies: copies.map(({ attrs, matrix }) => ({
      attrs,
      transform: writeMatrix(matrix)
    })),
    filterDefs: [...(filter ? [filter.definition] : []), ...copies.flatMap(({ defs }) => defs)]
  }
}

interface Copy {
  readonly attrs: string
  readonly matrix: Matrix
  readonly defs: readonly string[]
}

function renderShadow(
  shadow: RendererOuterShadow,
  transform: RendererTransform,
  box: EffectBox | undefined
): Copy {
  // The copy's filter stands on the group around the moved drawing, so its region is that of the
  // moved box, not of the element's.
  const matrix = placeCopy(shadow, effectSpace(transform, shadow.rotateWithShape)).inBox
  const blur = radiusPixels(shadow.blurRadius)
  const filter = writeFilter(copyRegion(box, matrix), blur, [
    coloured("SourceAlpha", shadow.color, "shadow"),
    ...(blur > 0 ? [blurred("shadow", blur, "shadow")] : [])
  ])
  return { attrs: filter.attribute, matrix, defs: [filter.definition] }
}

function renderReflection(
  reflection: RendererReflection,
  transform: RendererTransform,
  box: EffectBox | undefined
): Copy {
  const space = effectSpace(transform, reflection.rotateWithShape)
  const { inSpace, inBox } = placeCopy(reflection, space)
  const fade = writeFade(reflection, space, inSpace, inBox)
  const blur = radiusPixels(reflection.blurRadius)
  // Without a blur the mask is enough. With both on one group, SVG filters first and masks
  // afterwards, so the blur does not smear the fade.
  if (blur === 0) return { attrs: fade.attribute, matrix: inBox, defs: [fade.definition] }
  const filter = writeFilter(copyRegion(box, inBox), blur, [
    blurred("SourceGraphic", blur, "reflection")
  ])
  return {
    attrs: `${fade.attribute} ${filter.attribute}`,
    matrix: inBox,
    defs: [fade.definition, filter.definition]
  }
}

function radiusPixels(radius: Emu): number {
  // A negative radius counts as 0, and one of 1000 pixels as 400.
  return Math.min(LARGEST_RADIUS, Math.max(0, emuToPixels(radius)))
}

function copyRegion(box: EffectBox | undefined, matrix: Matrix): EffectBox | undefined {
  // The moved place, size and padding replace the old ones, while `tight` and `holdsText` stay.
  // Without a box it remains undefined, and the filter gets its default region.
  return box && { ...box, ...transformedBox(box, matrix) }
}

/** The matrix of a copy, in the space of the effect and in the element's own box. */
function placeCopy(
  copy: EffectCopy,
  { size, toBox, fromBox }: EffectSpace
): { readonly inSpace: Matrix; readonly inBox: Matrix } {
  const inSpace = copyMatrix(copy, copy.alignment, copy.distance, copy.direction, size)
  // Read from right to left: out of the element's box into the effect's space, through the copy's
  // own matrix, and back. So a shadow that does not turn with its shape still falls in its
  // direction on the slide.
  return { inSpace, inBox: multiplyMatrices(toBox, inSpace, fromBox) }
}

/** What lies beyond the reflected box, such as half an outline, fades with its edge. */
function writeFade(
  reflection: RendererReflection,
  { size, toBox }: EffectSpace,
  inSpace: Matrix,
  inBox: Matrix
): { readonly attribute: string; readonly definition: string } {
  const id = createId("fade")
  const gradient = createId("gradient")
  // The gradient is laid out in the effect's space, and `toBox` on the rectangle brings it into
  // the element's box. The mask's own area is measured in that box already, hence the second
  // matrix.
  const reflected = transformedBox(size, inSpace)
  const vector = gradientVector(reflected, reflection.fadeDirection)
  return {
    attribute: `mask="url(#${id})"`,
    definition:
      `<mask id="${id}" maskUnits="userSpaceOnUse" ${writeArea(transformedBox(size, inBox))}>` +
      `<linearGradient id="${gradient}" ${vector}>` +
      writeStop({ position: reflection.startPosition, color: white(reflection.startAlpha) }) +
      writeStop({ position: reflection.endPosition, color: white(reflection.endAlpha) }) +
      `</linearGradient><rect ${writeArea(reflected)} fill="url(#${gradient})" ` +
      `transform="${writeMatrix(toBox)}"/></mask>`
  }
}

/** The attributes of an area far larger than a box. */
function writeArea({
  x,
  y,
  width,
  height
}: Required<Pick<EffectBox, "x" | "y" | "width" | "height">>): string {
  // Both sides count, so a level line has room as well: 100 by 0 gives a margin of 200 and an area
  // of 500 by 400.
  const margin = 2 * (width + height)
  return [
    `x="${round(x - margin)}"`,
    `y="${round(y - margin)}"`,
    `width="${round(width + 2 * margin)}"`,
    `height="${round(height + 2 * margin)}"`
  ].join(" ")
}

/**
 * A mask takes brightness times alpha, so with white the alpha alone decides how much shows.
 */
function white(alpha: number): RendererColor {
  return { hex: "#FFFFFF", alpha }
}

/** Inner shadow, soft edge and glow, each made of what the one before left. */
function renderFilter(
  { innerShadow, softEdge, glow }: RendererEffects,
  transform: RendererTransform,
  box: EffectBox | undefined
): { readonly attribute: string; readonly definition: string } | undefined {
  const steps: string[] = []
  // The name of the latest result, which the next effect builds on. The blurs of soft edge and
  // glow start from SourceAlpha all the same, so they follow the drawing's original outline.
  let drawing = "SourceGraphic"
  let reach = 0
  if (innerShadow) {
    const blur = radiusPixels(innerShadow.blurRadius)
    const distance = emuToPixels(innerShadow.distance)
    const direction = toRadians(innerShadow.direction)
    // The element's flip also mirrors what the filter makes, so the offset is mirrored beforehand.
    // With direction 0, a distance of 10 pixels and flipH, dx is -10 and shows as 10 to the right.
    const dx = round(distance * Math.cos(direction) * (transform.flipH ? -1 : 1))
    const dy = round(distance * Math.sin(direction) * (transform.flipV ? -1 : 1))
    // The table inverts the alpha, so what surrounds the drawing becomes solid. Moved and blurred,
    // it reaches over the edge, and only the part within the drawing is kept.
    steps.push(
      transferred("SourceAlpha", 'type="table" tableValues="1 0"', "outside"),
      `<feOffset in="outside" dx="${dx}" dy="${dy}" result="outside"/>`,
      blurred("outside", blur, "outside"),
      `<feComposite in="outside" in2="SourceAlpha" operator="in" result="inner"/>`,
      coloured("inner", innerShadow.color, "inner"),
      merged("SourceGraphic", "inner", "shaded")
    )
    drawing = "shaded"
    reach = blur + distance
  }
  if (softEdge) {
    const radius = radiusPixels(softEdge.radius)
    // An alpha of 0.5 becomes 0, 0.75 becomes 0.5, and 1 stays 1, so the drawing fades inwards
    // only.
    steps.push(
      blurred("SourceAlpha", radius, "soft"),
      // At the edge half is left, which turns to nothing.
      transferred("soft", 'type="linear" slope="2" intercept="-1"', "soft"),
      `<feComposite in="${drawing}" in2="soft" operator="in" result="softened"/>`
    )
    drawing = "softened"
    reach = Math.max(reach, radius)
  }
  if (glow) {
    const radius = radiusPixels(glow.radius)
    // Here 0.25 becomes 0.5, and all from 0.5 up is full. The glow is merged beneath the drawing.
    steps.push(
      blurred("SourceAlpha", radius, "glow"),
      // Full at the edge, gone at the radius.
      transferred("glow", 'type="linear" slope="2"', "glow"),
      coloured("glow", glow.color, "glow"),
      merged("glow", drawing, "glowing")
    )
    // The largest reach, not the sum, since each blur starts from the source.
    reach = Math.max(reach, radius)
  }
  return steps.length > 0 ? writeFilter(box, reach, steps) : undefined
}

function writeFilter(
  box: EffectBox | undefined,
  reach: number,
  steps: readonly string[]
): { readonly attribute: string; readonly definition: string } {
  const id = createId("effect")
  const region = filterRegion(box, reach)
  // Filters reckon in linear RGB by default, which would shift the colours that `coloured` writes
  // as sRGB shares.
  return {
    attribute: `filter="url(#${id})"`,
    definition: `<filter id="${id}" ${region} color-interpolation-filters="sRGB">${steps.join("")}</filter>`
  }
}

function blurred(source: string, radius: number, result: string): string {
  return `<feGaussianBlur in="${source}" stdDeviation="${round(radius * DEVIATION)}" result="${result}"/>`
}

function transferred(source: string, alpha: string, result: string): string {
  return `<feComponentTransfer in="${source}" result="${result}"><feFuncA ${alpha}/></feComponentTransfer>`
}

/** Gives what is there one colour. */
function coloured(source: string, { hex, alpha }: RendererColor, result: string): string {
  // The source's colours are multiplied by 0 and a constant is added, such as 1 for a byte of 255.
  // Alpha is scaled instead: 0.8 under a colour of alpha 0.5 gives 0.4, so soft edges survive.
  const channels = hexToRgb(hex).map((byte) => `0 0 0 0 ${byte / 255}`)
  return `<feColorMatrix in="${source}" values="${channels.join(" ")} 0 0 0 ${alpha} 0" result="${result}"/>`
}

function merged(below: string, above: string, result: string): string {
  return `<feMerge result="${result}"><feMergeNode in="${below}"/><feMergeNode in="${above}"/></feMerge>`
}
