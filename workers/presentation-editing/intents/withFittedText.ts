import { asEmu } from "#engines/office-files/index.ts"
import {
  type EditorCommand,
  type PptxSourceModel,
  runCommands,
  type SourceTransform,
  type TextFit
} from "#engines/presentation/index.ts"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import { parseDiagramName } from "#shared/records/presentations/diagramNames.ts"
import { moveWithDiagrams } from "../diagrams/moveWithDiagrams.ts"
import type { ShapeMove } from "../places/moveShapes.ts"
import { placesOf } from "../places/placesOf.ts"
import { type ElementRef, findShape, requireShape, requireSlide } from "../targets.ts"
import { type ComputedShape, findComputedShape } from "../viewSlide.ts"
import type { IntentContext } from "./IntentHandler.ts"

/** With what keeps a text in its box: the text shrinks, or the box grows and takes its lines along. */
export const withFittedText = (
  context: IntentContext,
  target: ElementRef,
  commands: readonly EditorCommand[]
): Promise<readonly EditorCommand[]> => withFittedTexts(context, [target], commands)

/** Those of one slide, which is read again once for all of them. */
export async function withFittedTexts(
  context: IntentContext,
  targets: readonly ElementRef[],
  commands: readonly EditorCommand[]
): Promise<readonly EditorCommand[]> {
  const { document, fitText } = context
  const changesFit = commands.some(({ kind }) => kind === "setTextFrame" || kind === "setTextRole")
  const [first, ...others] = targets.filter((target) => {
    const { autoFit = "noAutofit" } =
      findComputedShape(document, target)?.textBody?.properties ?? {}
    return autoFit !== "noAutofit" || changesFit || isDiagramLabel(document, target)
  })
  if (!first) return commands
  const edited = runCommands(document, commands)
  const slide = requireSlide(edited, first.slideId)
  const places = placesOf(edited, slide)
  const shrunk: EditorCommand[] = []
  const grown: ShapeMove[] = []
  for (const target of [first, ...others]) {
    const held = requireShape(edited, target)
    const computed = findComputedShape(edited, target)
    const isLabel = isDiagramLabel(document, target)
    const shape = isLabel ? computed && asLabel(computed) : computed
    // What has no id or lies in a turned group can't be changed but for its words.
    const place = held.handle.nodeId === undefined ? undefined : places.get(held.shape)
    const frame = place?.transform
    // They share the fonts that the first one loads.
    const fit = shape && frame ? await fitText(edited, target.slideId, shape, frame) : null
    if (!shape || !frame || !fit) continue
    if (fit.kind === "shrinkText") {
      const { fontScale, lnSpcReduction } = fit
      const autoFit = { fontScale, lnSpcReduction }
      shrunk.push({ kind: "setTextFrame", handle: held.handle, frame: { autoFit } })
    } else {
      grown.push({ ...held, ...resized(frame, fit, stayingPoint(shape, isLabel)) })
    }
  }
  if (grown.length === 0) return [...commands, ...shrunk]
  const moves = await moveWithDiagrams({ ...context, document: edited }, slide, grown)
  return [...commands, ...shrunk, ...moves]
}

const isDiagramLabel = (document: PptxSourceModel, target: ElementRef): boolean =>
  parseDiagramName(findShape(document, target)?.name)?.part === "label"

/** Whatever its file says, it is as large as its words, and its middle stays on the line. */
const asLabel = ({ textBody, ...shape }: ComputedShape): ComputedShape => ({
  ...shape,
  ...(textBody && {
    textBody: {
      ...textBody,
      properties: { ...textBody.properties, autoFit: "spAutofit", wrap: "none" }
    }
  })
})

/** Which share of a box lies before the point from which its text grows. */
const STAYING = {
  left: 0,
  justify: 0,
  distribute: 0,
  top: 0,
  center: 0.5,
  middle: 0.5,
  right: 1,
  bottom: 1
} as const

/** Turned lines run down or up, and the next one stands beside the last. */
function stayingPoint({ textBody }: ComputedShape, isLabel: boolean): SlidePoint {
  const { anchor = "top", vert = "horz" } = textBody?.properties ?? {}
  const align = textBody?.paragraphs[0]?.properties.align ?? "left"
  const along = STAYING[isLabel ? "center" : align]
  const across = STAYING[isLabel ? "middle" : anchor]
  if (vert === "horz") return { x: along, y: across }
  return vert === "vert270" ? { x: across, y: 1 - along } : { x: 1 - across, y: along }
}

/** That point stays where it is on the slide, however the box is turned. */
function resized(
  frame: SourceTransform,
  { width, height }: Extract<TextFit, { readonly kind: "growBox" }>,
  stays: SlidePoint
) {
  const angle = ((frame.rotation ?? 0) / 60_000 / 180) * Math.PI
  const x = (width - frame.width) * (0.5 - stays.x)
  const y = (height - frame.height) * (0.5 - stays.y)
  const centreX = frame.offsetX + frame.width / 2 + x * Math.cos(angle) - y * Math.sin(angle)
  const centreY = frame.offsetY + frame.height / 2 + x * Math.sin(angle) + y * Math.cos(angle)
  return {
    offsetX: asEmu(Math.round(centreX - width / 2)),
    offsetY: asEmu(Math.round(centreY - height / 2)),
    width: asEmu(width),
    height: asEmu(height)
  }
}
