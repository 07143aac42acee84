import { asEmu } from "#engines/office-files/index.ts"
import {
  type EditorCommand,
  runCommands,
  type SourceTransform,
  type TextFit
} from "#engines/presentation/index.ts"
import { moveShapes } from "../places/moveShapes.ts"
import { placesOf } from "../places/placesOf.ts"
import { type ElementRef, requireShape, requireSlide } from "../targets.ts"
import { findComputedShape } from "../viewSlide.ts"
import type { IntentContext } from "./IntentHandler.ts"

/** With what keeps a text in its box: the text shrinks, or the box grows and takes its lines along. */
export async function withFittedText(
  { document, fitText }: IntentContext,
  target: ElementRef,
  commands: readonly EditorCommand[]
): Promise<readonly EditorCommand[]> {
  const { autoFit = "noAutofit" } = findComputedShape(document, target)?.textBody?.properties ?? {}
  const changesFit = commands.some(({ kind }) => kind === "setTextFrame" || kind === "setTextRole")
  if (autoFit === "noAutofit" && !changesFit) return commands
  const edited = runCommands(document, commands)
  const slide = requireSlide(edited, target.slideId)
  const held = requireShape(edited, target)
  const shape = findComputedShape(edited, target)
  // What has no id or lies in a turned group can't be changed but for its words.
  const place =
    held.handle.nodeId === undefined ? undefined : placesOf(edited, slide).get(held.shape)
  const frame = place?.transform
  const fit = shape && frame ? await fitText(edited, target.slideId, shape, frame) : null
  if (!shape || !frame || !fit) return commands
  if (fit.kind === "shrinkText") {
    const { fontScale, lnSpcReduction } = fit
    const autoFit = { fontScale, lnSpcReduction }
    return [...commands, { kind: "setTextFrame", handle: held.handle, frame: { autoFit } }]
  }
  const [paragraph] = shape.textBody?.paragraphs ?? []
  const stays = {
    x: STAYING[paragraph?.properties.align ?? "left"],
    y: STAYING[shape.textBody?.properties?.anchor ?? "top"]
  }
  return [...commands, ...moveShapes(edited, slide, [{ ...held, ...resized(frame, fit, stays) }])]
}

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

/** That point stays where it is on the slide, however the box is turned. */
function resized(
  frame: SourceTransform,
  { width, height }: Extract<TextFit, { readonly kind: "growBox" }>,
  stays: { readonly x: number; readonly y: number }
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
