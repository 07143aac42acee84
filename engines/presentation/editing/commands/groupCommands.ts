/*
 * Groups, ungroups and moves shapes by passing the fields to the operations. The two moves stand
 * here without a wrapper because they take the source and the whole fields, so their parameters
 * must stay in step with GroupCommands.
 */
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import { groupShapes, moveShapes, type ShapeDestination, ungroupShape } from "../groupOperations.ts"
import { moveShapesAcrossSlides, type SlideDestination } from "../moveAcrossSlides.ts"
import type { CommandsOf } from "./Command.ts"

export interface GroupCommands {
  readonly groupShapes: { readonly shapeHandles: readonly SourceHandle[] }
  readonly ungroupShape: { readonly groupHandle: SourceHandle }
  readonly moveShapes: ShapeDestination
  readonly moveShapesAcrossSlides: SlideDestination
}

export const groupCommands: CommandsOf<GroupCommands> = {
  groupShapes: (source, { shapeHandles }) => groupShapes(source, shapeHandles),
  ungroupShape: (source, { groupHandle }) => ungroupShape(source, groupHandle),
  moveShapes,
  moveShapesAcrossSlides
}
