/*
 * Turns requests about shapes into editor commands. Where a handler must know the outcome first,
 * as for the height of a new text box, it runs its command ahead and measures the document that
 * comes back. Moves pass through three stages, for diagrams, texts and tables, each of which takes
 * the commands of the one before. Styles become at most one command each for fill, outline and
 * corners.
 */
import { type EditorCommand, isPresetShape, runCommands } from "#engines/presentation/index.ts"
import { withCornerRadius } from "../cornerRadius.ts"
import { moveWithDiagrams } from "../diagrams/moveWithDiagrams.ts"
import { placesOf } from "../places/placesOf.ts"
import { elementIdOf, findTextOwner, requireShape, requireSlide } from "../targets.ts"
import { EMU_PER_POINT, frameOf, presentationDegreesToAngle } from "../units.ts"
import { findComputedShape } from "../viewSlide.ts"
import { deleteShapes } from "./deleteShapes.ts"
import { withoutAbsent } from "./formatText.ts"
import type { IntentHandlers } from "./IntentHandler.ts"
import { withScaledTables } from "./scaleTables.ts"
import { withFittedTexts } from "./withFittedText.ts"

type ShapeKind =
  | "shape.add"
  | "shape.addTextBox"
  | "shape.transform"
  | "shape.style"
  | "shape.order"
  | "shape.delete"
  | "shape.deleteEmptyTextBox"

export const shapeHandlers: IntentHandlers<ShapeKind> = {
  "shape.add"({ document }, { slideId, bounds, shape: preset }) {
    if (!isPresetShape(preset)) throw new Error(`There is no shape "${preset}".`)
    const { handle: slideHandle } = requireSlide(document, slideId)
    return [{ kind: "addShape", slideHandle, preset, ...frameOf(bounds) }]
  },
  async "shape.addTextBox"({ document, fitText }, { slideId, bounds }) {
    const { handle: slideHandle } = requireSlide(document, slideId)
    const frame = frameOf(bounds)
    const command = { kind: "addTextBox", slideHandle, ...frame } as const
    // Run ahead only to have a box that can be measured. What goes out is the command itself, at
    // most with another height.
    const added = runCommands(document, [command])
    // The new box is taken to be the last shape of the slide, so this depends on addTextBox
    // putting it at the end.
    const elementId = elementIdOf(slideId, requireSlide(added, slideId).shapes.at(-1)!)
    const shape = findComputedShape(added, { slideId, elementId })
    const fit = shape && (await fitText(added, slideId, shape, frame))
    // As high as its first line will be.
    return [fit?.kind === "growBox" ? { ...command, height: fit.height } : command]
  },
  async "shape.transform"(context, { transforms }) {
    const { document } = context
    // The first target names the slide for all of them, so there must be at least one, and all
    // must lie on the same slide.
    const slide = requireSlide(document, transforms[0]!.target.slideId)
    const moves = transforms.map(({ target, transform, rotation }) => ({
      ...requireShape(document, target),
      ...frameOf(transform),
      ...(rotation !== undefined && { rotation: presentationDegreesToAngle(rotation) })
    }))
    const places = placesOf(document, slide)
    // Moves stand in the order of the transforms, so one index serves both. Only shapes of another
    // size get their texts fitted again: a width of 300000.4 before and 300000 now counts as the
    // same, 300002 doesn't. A shape without a known place counts as resized.
    const resized = transforms.filter((_, place) => {
      const { shape, width, height } = moves[place]!
      const before = places.get(shape)?.transform
      // In a group that is shown larger or smaller, sizes on the slide are no whole EMU.
      return !before || !isNear(before.width, width) || !isNear(before.height, height)
    })
    const targets = resized.map(({ target }) => target)
    const moved = await moveWithDiagrams(context, slide, moves)
    // This stage needs the moves, as it measures texts in a document where they have been run.
    // Tables come last because that stage rewrites setShapeTransform commands, whichever earlier
    // stage made them.
    const commands = await withFittedTexts(context, targets, moved)
    return await withScaledTables(context, slide.partPath, commands)
  },
  "shape.style"({ document }, { target, patch }) {
    const { handle } = requireShape(document, target)
    const { fill, outline, outlineDash, outlineWidth, arrows, cornerRadius } = patch
    const commands: EditorCommand[] = []
    if (fill) commands.push({ kind: "setShapeFill", handle, fill })
    // All parts of an outline share one command that holds only what was given. A width of 0 is a
    // request too, hence the comparison with undefined.
    if (outline || outlineDash !== undefined || outlineWidth !== undefined || arrows) {
      commands.push({
        kind: "setShapeOutline",
        handle,
        outline: {
          ...(outline && { fill: outline }),
          ...(outlineDash !== undefined && { dashStyle: outlineDash }),
          ...(outlineWidth !== undefined && { width: Math.round(outlineWidth * EMU_PER_POINT) }),
          ...(arrows && { arrows: withoutAbsent(arrows) })
        }
      })
    }
    // The computed shape is looked up only when a radius is given, and 0 counts as given. If no
    // geometry comes of it, the other changes still go out.
    const shape = cornerRadius === undefined ? undefined : findComputedShape(document, target)
    const geometry = shape && withCornerRadius(shape, cornerRadius!)
    if (geometry) commands.push({ kind: "setShapePresetGeometry", handle, geometry })
    return commands
  },
  "shape.order": ({ document }, { target, order }) => [
    { kind: "orderShape", handle: requireShape(document, target).handle, order }
  ],
  "shape.delete": ({ document }, { targets }) =>
    deleteShapes(
      document,
      targets.map((target) => requireShape(document, target))
    ),
  "shape.deleteEmptyTextBox"({ document }, { target }) {
    // An undo may have taken it away already.
    const paragraphs = findTextOwner(document, target)?.textBody.paragraphs ?? []
    // This is also true of an empty list, so the length is checked as well: otherwise a box that
    // is already gone would reach requireShape.
    const isEmpty = paragraphs.every(({ runs }) => runs.every(({ text }) => text === ""))
    return paragraphs.length > 0 && isEmpty
      ? deleteShapes(document, [requireShape(document, target)])
      : []
  }
}

/**
 * In EMU. A difference of exactly 1 already counts as a change.
 */
const isNear = (one: number, other: number): boolean => Math.abs(one - other) < 1
