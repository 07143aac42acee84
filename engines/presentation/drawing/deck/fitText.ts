/*
 * Finds out how a shape's text and its box can be made to match, by laying the text out and
 * comparing it with the room. The shape is adapted as the only element of its slide and given the
 * size asked for; then its auto-fit mode decides. Shrinking tries looks from large to small until
 * one fits, while growing lays out once and computes the sides from that. Layout works in pixels,
 * but boxes come in and go out in EMU.
 */
import { asEmu } from "../../../office-files/index.ts"
import type { ComputedElement, ComputedView } from "../../reading/computed/ComputedView.ts"
import type { PptxSourceModel } from "../../reading/deck/PptxSourceModel.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import { adaptSlide } from "../adapter/adaptSlide.ts"
import type { FontOptions } from "../fonts/createPresentationRenderOptions.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import { prepareTextLayout } from "../layout/body/layoutTextBody.ts"
import { quarterTurn } from "../layout/body/resolveTextDimensions.ts"
import type { PreparedTextLayout } from "../layout/body/TextLayout.ts"
import { EMU_PER_PIXEL, emuToPixels } from "../markup/emuToPixels.ts"
import type { RendererShape } from "../model/RendererSlide.ts"
import type { RendererTextBody } from "../model/RendererText.ts"
import { createLayoutContext } from "./createLayoutContext.ts"
import { createOpentypeSetup } from "./createOpentypeSetup.ts"

/** What a text needs to stand in its box: a smaller look, or a box of another size, in EMU. */
export type TextFit =
  | { readonly kind: "shrinkText"; readonly fontScale: number; readonly lnSpcReduction: number }
  | { readonly kind: "growBox"; readonly width: number; readonly height: number }

type ComputedShape = Extract<ComputedElement, { readonly kind: "shape" }>

/**
 * Fits the text of a shape on the first slide of the view, in a box of that size. Null where nothing has to
 * change, or where the text may run over its box.
 */
export async function fitText(
  source: PptxSourceModel,
  view: ComputedView,
  shape: ComputedShape,
  { width, height }: SourceTransform,
  options: FontOptions
): Promise<TextFit | null> {
  const [slide] = view.slides
  if (!slide) return null
  // The slide is adapted with this shape alone, so the first element is the shape, if there is
  // one.
  const [element] = adaptSlide({ ...slide, elements: [shape] }, []).elements
  if (element?.type !== "shape" || !element.textBody) return null
  const setup = await createOpentypeSetup(options)
  const context = createLayoutContext(source, view, options, setup)
  // The size passed in replaces the shape's own, so the answer holds for that box.
  const transform = { ...element.transform, extentWidth: width, extentHeight: height }
  const placed = { ...element, transform, textBody: element.textBody }
  const { autoFit } = element.textBody.bodyProperties
  if (autoFit === "normAutofit") {
    const type = shape.placeholder?.type
    return shrinkText(
      placed,
      type === "title" || type === "ctrTitle" ? TITLE_STEPS : STEPS,
      context
    )
  }
  return autoFit === "spAutofit" ? growBox(placed, context) : null
}

/**
 * Lets both ways of fitting rely on a text body, which fitText has checked for.
 */
interface ShapeWithText extends RendererShape {
  readonly textBody: RendererTextBody
}

/** The steps in which PowerPoint makes a text smaller. */
const STEPS = [
  { fontScale: 1, lnSpcReduction: 0 },
  { fontScale: 1, lnSpcReduction: 0.1 },
  { fontScale: 0.925, lnSpcReduction: 0.1 },
  ...[0.925, 0.85, 0.775, 0.7, 0.625, 0.55, 0.475, 0.4, 0.325, 0.25].map((fontScale) => ({
    fontScale,
    lnSpcReduction: 0.2
  }))
]

/** Titles stay large, and rather run over their box. */
const TITLE_STEPS = [
  { fontScale: 1, lnSpcReduction: 0 },
  { fontScale: 0.9, lnSpcReduction: 0 }
]

/** Fonts that only look alike measure a little differently. */
const MEASURING_ERROR = 0.03

function shrinkText(
  shape: ShapeWithText,
  allSteps: typeof STEPS,
  context: RendererContext
): TextFit | null {
  const { bodyProperties, paragraphs } = shape.textBody
  const { fontScale, lnSpcReduction } = bodyProperties
  const present = { fontScale, lnSpcReduction }
  const fits = (step: typeof present): boolean => {
    const body = { ...bodyProperties, ...step, autoFit: "noAutofit" } as const
    const layout = prepareTextLayout(
      { bodyProperties: body, paragraphs },
      shape.transform,
      context,
      shape.geometry
    )
    // Without a layout the first look tried counts as fitting.
    if (!layout) return true
    const room = layout.height - layout.marginTopPx - layout.marginBottomPx
    // In doubt the text stays as large as it is.
    const spare = step.fontScale > fontScale ? -MEASURING_ERROR : MEASURING_ERROR
    // With a room of 100 px and a present scale of 0.7, a text at 0.7 or less may be 103 px high,
    // but one at a larger scale only 97. This keeps small measuring differences from changing the
    // size back and forth.
    return layout.totalTextHeight <= room * (1 + spare)
  }
  // Larger scales first, and at the same scale the smaller cut in line spacing, so the first that
  // fits changes the text least from full size. The present look joins in, as a file may hold
  // values between the steps: 0.9 is tried after 0.925 and before 0.85.
  const steps = [...allSteps, present].toSorted(
    (one, other) => other.fontScale - one.fontScale || one.lnSpcReduction - other.lnSpcReduction
  )
  // If nothing fits, the last step is taken: a scale of 0.25, or 0.9 for titles.
  const step = steps.find(fits) ?? allSteps.at(-1)!
  const isSame = step.fontScale === fontScale && step.lnSpcReduction === lnSpcReduction
  return isSame ? null : { kind: "shrinkText", ...step }
}

function growBox(shape: ShapeWithText, context: RendererContext): TextFit | null {
  const { textBody, transform, geometry } = shape
  const layout = prepareTextLayout(textBody, transform, context, geometry)
  if (!layout) return null
  const { marginLeft, marginRight, marginTop, marginBottom, vert, wrap } = textBody.bodyProperties
  // In turned text the lines stack along the width of the box, so the layout's height is the box's
  // width. The margins are swapped to match, and the sides are swapped back at the end.
  const isTurned = quarterTurn(vert) !== "none"
  const besides = emuToPixels(asEmu(marginLeft + marginRight))
  const around = emuToPixels(asEmu(marginTop + marginBottom))
  const { totalTextHeight: textHeight, lines } = layout
  // The tolerance is 3% of the text's height, but at most half an average line, so that a whole
  // missing line is noticed. For 10 lines of 20 px it is 6 px; for 20 such lines it is 10 instead
  // of 12.
  const high = fitSide(
    layout.height,
    layout.marginTopPx + layout.marginBottomPx,
    isTurned ? besides : around,
    textHeight,
    Math.min(textHeight * MEASURING_ERROR, textHeight / lines.length / 2)
  )
  // Only text that does not wrap sets the width; wrapped text keeps the one it was laid out in.
  const wide =
    wrap === "none"
      ? fitSide(
          layout.width,
          layout.marginLeftPx + layout.marginRightPx,
          isTurned ? around : besides,
          widthOf(layout),
          1
        )
      : layout.width
  // fitSide hands back the very side it got when the difference is within tolerance, so exact
  // comparison works.
  if (high === layout.height && wide === layout.width) return null
  const [width, height] = isTurned ? [high, wide] : [wide, high]
  return {
    kind: "growBox",
    width: Math.round(width * EMU_PER_PIXEL),
    height: Math.round(height * EMU_PER_PIXEL)
  }
}

/** A side of a box with so much text in it. What its shape takes of the room grows with it. */
function fitSide(
  side: number,
  margins: number,
  ownMargins: number,
  text: number,
  tolerance: number
): number {
  // Margins beyond the body's own are what the shape takes, as a share of the side. For a side of
  // 100 with margins of 30, of which 10 are its own, the share is 0.2; a text of 90 then needs (90
  // + 10) / 0.8 = 125.
  const shapeShare = side > 0 ? (margins - ownMargins) / side : 0
  // The lower bound keeps a shape that takes nearly the whole side from asking for an endless or
  // negative one.
  const fitted = (text + ownMargins) / Math.max(0.1, 1 - shapeShare)
  return Math.abs(fitted - side) <= tolerance ? side : fitted
}

function widthOf({ lines }: PreparedTextLayout): number {
  // A line with a bullet begins at the bullet, not at its text.
  const left = Math.min(...lines.map(({ bounds, bullet }) => bullet?.x ?? bounds.x))
  const right = Math.max(...lines.map(({ bounds }) => bounds.x + bounds.width))
  return right - left
}
