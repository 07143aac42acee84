/*
 * Turns a slide into its clipboard form by trimming the parsed part from the inside out: first the
 * drawings in the shape tree, then the rest of the slide's data, then the other children of the
 * root. The pieces pass through isKept, which gathers their relationships and lowers isComplete on
 * the way. What depends on the final set of drawings comes after that: gluing lines, table styles,
 * and the positions that placeholders had from the source's layout.
 */
import { type PartPath, relationshipsOf } from "../../../office-files/index.ts"
import type { PptxSourceModel, Slide } from "../../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../../reading/inherited/findByPartPath.ts"
import { placeholderOf } from "../../reading/inherited/placeholders/placeholderFamily.ts"
import type { SourceTransform } from "../../reading/paint/SourceTransform.ts"
import { editableTransform } from "../model/editableTransform.ts"
import { slideNotes } from "../slideNotes.ts"
import type { CopiedRelationship } from "./copiedLinks.ts"
import { makePortable, SIDE_NOTES } from "./copyDrawings.ts"
import { DRAWING_NAMES, drawingIdOf, glueLines, idsIn } from "./portableDrawing.ts"
import {
  childOf,
  type PortableElement,
  readPortablePart,
  writePortable
} from "./PortableElement.ts"
import { copyTableStyles } from "./tableStyles.ts"

/** Where a placeholder lay that took its place from a layout. In EMU. */
export interface PlaceholderPosition {
  /**
   * The id that the drawing has in the xml of the same slide.
   */
  readonly shapeId: string
  readonly offsetX: number
  readonly offsetY: number
  readonly width: number
  readonly height: number
  readonly rotation?: number | undefined
  readonly flipHorizontal?: boolean | undefined
  readonly flipVertical?: boolean | undefined
}

/**
 * Describes the layout in the source deck. The path is there even if no layout is found under it,
 * while name and type are then missing.
 */
export interface CopiedLayout {
  readonly partPath: PartPath
  readonly name?: string | undefined
  readonly type?: string | undefined
}

export interface CopiedSlide {
  readonly xml: string
  readonly relationships: readonly CopiedRelationship[]
  readonly tableStyles: readonly string[]
  readonly placeholderPositions: readonly PlaceholderPosition[]
  readonly layout: CopiedLayout
}

export interface SlideCopy {
  readonly clipboard: CopiedSlide
  /** Whether nothing of the slide had to stay behind. */
  readonly isComplete: boolean
}

/** A slide for another deck, with all of it that can stand on its own. */
export function copySlide(source: PptxSourceModel, partPath: PartPath): SlideCopy {
  const slide = findByPartPath(source.slides, partPath)
  const root = readPortablePart(source.packageGraph, partPath)
  // A missing root or missing data is passed on to the next lookup, so the one check below covers
  // the whole chain.
  const data = childOf(root, "p:cSld")
  const tree = childOf(data, "p:spTree")
  if (!slide || !root || !data || !tree) {
    throw new Error(`'${partPath}' is no slide of the presentation`)
  }
  const relationships = new Map<string, CopiedRelationship>()
  // Notes and comments have no place in the clipboard, so a slide with either is incomplete from
  // the start.
  let isComplete =
    slideNotes(source, partPath).trim() === "" &&
    !relationshipsOf(source.packageGraph.relationships, partPath).some(({ type }) =>
      type.endsWith("/comments")
    )
  // More than a test: it trims the element, collects its relationships and may lower isComplete
  // for good. An element that is refused altogether counts as a loss as well.
  const isKept = (element: PortableElement): boolean => {
    const portable = makePortable(source.packageGraph, partPath, element)
    for (const link of portable?.relationships ?? []) relationships.set(link.id, link)
    isComplete &&= portable?.isWhole ?? false
    return portable !== undefined
  }
  // Side notes are sorted out before isKept sees them, so losing them leaves isComplete as it is.
  // The tree's own properties stay unchecked.
  tree.children = tree.children.filter(
    (child) => isPlain(child) && (TREE_PROPERTIES.has(child.name) || isKept(child))
  )
  // The tree is exempt because its children have been judged one by one. Judged as a whole, a
  // single bad drawing could cost the slide all the others.
  data.children = data.children.filter(
    (child) => isPlain(child) && (child === tree || isKept(child))
  )
  root.children = root.children.filter(isPlain).flatMap((child) => {
    // Where the element itself is refused, isComplete is already false. The children of its
    // fallback are then tried singly and take its place in the root.
    if (child === data || isKept(child)) return child
    // What only newest programs know comes with another way to say it.
    return childOf(child, "mc:Fallback")?.children.filter(isKept) ?? []
  })
  // Follows the filtering, so that the map holds no ids of drawings that were left out.
  glueLines(tree.children, new Map(idsIn(tree.children).map((id) => [id, id])))
  // The root's own attributes.
  makePortable(source.packageGraph, partPath, root)
  const layout = findByPartPath(source.slideLayouts, slide.layoutPartPath)
  return {
    isComplete,
    clipboard: {
      xml: writePortable(root),
      relationships: [...relationships.values()],
      tableStyles: copyTableStyles(source, tree.children),
      placeholderPositions: inheritedPositions(source, slide, tree.children),
      layout: {
        partPath: slide.layoutPartPath,
        ...(layout?.name !== undefined && { name: layout.name }),
        ...(layout?.type !== undefined && { type: layout.type })
      }
    }
  }
}

const isPlain = ({ name }: PortableElement): boolean => !SIDE_NOTES.has(name)
/**
 * They describe the shape tree as a group and are no drawings.
 */
const TREE_PROPERTIES: ReadonlySet<string> = new Set(["p:nvGrpSpPr", "p:grpSpPr"])

/** Another deck's layouts have their placeholders elsewhere. */
function inheritedPositions(
  source: PptxSourceModel,
  { partPath, shapes }: Slide,
  kept: readonly PortableElement[]
): readonly PlaceholderPosition[] {
  // Only drawings directly in the shape tree count, as groups aren't searched.
  const keptIds = new Set(
    kept.filter(({ name }) => DRAWING_NAMES.has(name)).map((drawing) => drawingIdOf(drawing))
  )
  return shapes.flatMap((shape) => {
    const { nodeId: shapeId } = shape
    // A shape with a transform of its own carries its place in the xml and needs no entry.
    const isOwn = "transform" in shape && shape.transform !== undefined
    if (isOwn || shapeId === undefined || !placeholderOf(shape) || !keptIds.has(shapeId)) return []
    // Asks for the place that the shape has in the source deck, where its layout is still at hand.
    // If there is none, the placeholder goes without an entry.
    const inherited = editableTransform(source, { partPath, nodeId: shapeId })
    return inherited ? [{ shapeId, ...positionOf(inherited) }] : []
  })
}

function positionOf(transform: SourceTransform): Omit<PlaceholderPosition, "shapeId"> {
  // Rotation and flips are left out when they are 0, false or undefined, since spreading such a
  // value adds no key. A rotation of 0 with one horizontal flip gives the four measures and
  // flipHorizontal, nothing else.
  const { offsetX, offsetY, width, height, rotation, flipHorizontal, flipVertical } = transform
  return {
    offsetX,
    offsetY,
    width,
    height,
    ...(rotation && { rotation }),
    ...(flipHorizontal && { flipHorizontal }),
    ...(flipVertical && { flipVertical })
  }
}
