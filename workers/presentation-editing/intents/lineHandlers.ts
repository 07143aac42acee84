/*
 * Adds connectors and moves the ends of existing ones. The ends come in pixels and are converted
 * to EMU before any geometry is worked out. What an end is glued to is looked up by `glueOf`
 * first, so a shape that has gone stops the intent before a command is made. Adding and moving
 * share that lookup, but a moved line is placed by `placeLine` and a new one by `fitElbow`, or by
 * its two ends alone.
 */
import { type PptxSourceModel, runCommands, type ShapeNode } from "#engines/presentation/index.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import { type LineEnds, lineFrameOf } from "../places/lineEnds.ts"
import { boxesAfter } from "../places/moveShapes.ts"
import { fitElbow, placeLine } from "../places/placeLine.ts"
import { placesOf } from "../places/placesOf.ts"
import { PresentationEditorSessionError } from "../PresentationEditorSessionError.ts"
import { findShape, requireShape, requireSlide } from "../targets.ts"
import { presentationPixelsToEmu } from "../units.ts"
import { withoutAbsent } from "./formatText.ts"
import type { IntentHandlers } from "./IntentHandler.ts"

type LineIntent = IntentOf<"connector.add" | "connector.setEnds">

export const lineHandlers: IntentHandlers<LineIntent["kind"]> = {
  "connector.add"({ document }, { slideId, shape: preset, ends, connections, arrows }) {
    const slide = requireSlide(document, slideId)
    const { start, end } = glueOf(document, slideId, connections)
    const boxes = boxesAfter(placesOf(document, slide))
    // An elbow is bent around the boxes it is glued to. Where this gives nothing, the line keeps
    // its preset and the plain frame between its ends.
    const elbow = fitElbow({ preset }, 0, inEmu(ends), {
      start: boxes.get(start?.shapeId ?? ""),
      end: boxes.get(end?.shapeId ?? "")
    })
    const frame = elbow?.frame ?? lineFrameOf(inEmu(ends))
    const geometry = elbow?.geometry ?? { preset }
    const added = {
      kind: "addConnector",
      slideHandle: slide.handle,
      ...geometry,
      ...frame,
      start,
      end
    } as const
    if (!arrows) return [added]
    // The outline needs the handle of the new line, which exists only after a trial run; the line
    // is then the last shape of the slide.
    const handle = requireSlide(runCommands(document, [added]), slideId).shapes.at(-1)!.handle!
    return [added, { kind: "setShapeOutline", handle, outline: { arrows: withoutAbsent(arrows) } }]
  },
  "connector.setEnds"({ document }, { target, ends, connections }) {
    const { shape, handle } = requireShape(document, target)
    // Places are looked up by the shape itself, so both must come from the same document.
    const place = placesOf(document, requireSlide(document, target.slideId)).get(shape)
    if (shape.kind !== "connector" || !place) throw new Error("This is no line that can be moved.")
    const next = glueOf(document, target.slideId, connections)
    const line = placeLine(handle, place, inEmu(ends))
    // Ends whose glue stays the same are left out of the command. If the start stays on its shape
    // and the end is let go, it holds `end: null` and no start.
    const changed = (["start", "end"] as const).filter(
      (end) => !isSameGlue(shape.connection?.[end], next[end])
    )
    if (changed.length === 0) return [line]
    const glue = Object.fromEntries(changed.map((end) => [end, next[end]]))
    return [line, { kind: "setConnectorConnection", handle, ...glue }]
  }
}

const inEmu = ({ start, end }: LineEnds): LineEnds => ({
  start: { x: presentationPixelsToEmu(start.x), y: presentationPixelsToEmu(start.y) },
  end: { x: presentationPixelsToEmu(end.x), y: presentationPixelsToEmu(end.y) }
})

type Connector = Extract<ShapeNode, { readonly kind: "connector" }>
type GluedEnd = NonNullable<NonNullable<Connector["connection"]>["start"]>

/**
 * A free end may be undefined in the document and null in the intent; both compare as equal here.
 * Another site on the same shape counts as a change.
 */
const isSameGlue = (one: GluedEnd | undefined, other: GluedEnd | null): boolean =>
  one?.shapeId === other?.shapeId && one?.connectionSiteIndex === other?.connectionSiteIndex

/** What each end is glued to; null for one that is free. */
function glueOf(
  document: PptxSourceModel,
  slideId: string,
  connections: LineIntent["connections"]
): { readonly start: GluedEnd | null; readonly end: GluedEnd | null } {
  const glued = (end: "start" | "end"): GluedEnd | null => {
    const connection = connections[end]
    // No connection means a free end, which is no error, unlike a connection to a shape that can't
    // be found.
    if (!connection) return null
    const { elementId, siteIndex: connectionSiteIndex } = connection
    const shape = findShape(document, { slideId, elementId })
    // Glue refers to the shape's node id, not to the element id the intent carries, so a shape
    // without one can't be glued to.
    if (shape?.nodeId === undefined) {
      throw new PresentationEditorSessionError(
        "stale-shape-target",
        "The shape the line glues to no longer exists."
      )
    }
    return { shapeId: shape.nodeId, connectionSiteIndex }
  }
  return { start: glued("start"), end: glued("end") }
}
