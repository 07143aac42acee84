/*
 * Turns the computed elements of a slide into the flat list of states that the page works with.
 * `projectElements` keeps what belongs to the slide itself and sets up what all elements share;
 * `projectElement` then makes one state and goes down into groups. Transforms are handed down and
 * not read from the children, because a child's place on the slide depends on where its group
 * lies.
 */
import {
  type ComputedElement,
  placeGroupChild,
  type ShapeNode,
  type SourceTransform
} from "#engines/presentation/index.ts"
import type {
  ElementKind,
  ElementState,
  TextRole
} from "#shared/records/presentations/PresentationState.ts"
import { cornerRadiusOf } from "../cornerRadius.ts"
import type { DrawnTables } from "../drawing/TableMeasurer.ts"
import { elementIdOf, isChangeable } from "../targets.ts"
import { boundsOf, presentationAngleToDegrees } from "../units.ts"
import { describeLines } from "./projectLines.ts"
import { projectPrompt } from "./projectPrompt.ts"
import { projectStyle } from "./projectStyle.ts"
import { projectTable, sizeOf } from "./projectTable.ts"
import { projectText, projectTextFrame } from "./projectText.ts"

/** The slide's own elements in drawing order, each group before what is in it. */
export function projectElements(
  slideId: string,
  elements: readonly ComputedElement[],
  tables: DrawnTables
): readonly ElementState[] {
  // What is drawn from other layers, such as the layout, is no element of this slide and gets no
  // state.
  const own = elements.filter(({ sourceLayer }) => sourceLayer === "slide")
  const slide = { slideId, tables, linesOf: describeLines(slideId, own) }
  return own.flatMap((element) => projectElement(slide, element, transformOf(element), null))
}

/**
 * Some kinds of element have no such key at all, hence the check before reading it.
 */
const transformOf = (element: ComputedElement): SourceTransform | undefined =>
  "transform" in element ? element.transform : undefined

/**
 * Made once for each slide and passed unchanged through all levels of groups.
 */
interface SlideContext {
  readonly slideId: string
  readonly tables: DrawnTables
  readonly linesOf: ReturnType<typeof describeLines>
}

/**
 * `transform` is the place on the slide, also for elements in groups. `group` is the direct
 * parent, or null at the top.
 */
function projectElement(
  slide: SlideContext,
  element: ComputedElement,
  transform: SourceTransform | undefined,
  group: { readonly elementId: string; readonly isInFile: boolean } | null
): readonly ElementState[] {
  const node: ShapeNode = element.sourceNode
  // Passed down: as soon as one group cannot be changed, nothing below it can, at whatever depth.
  const isInFile = isChangeable(node) && (group?.isInFile ?? true)
  const elementId = elementIdOf(slide.slideId, node)
  const drawnTable = slide.tables.get(node)
  const bounds = transform ? boundsOf(transform) : null
  const cornerRadius = element.kind === "shape" ? cornerRadiusOf(element) : undefined
  const prompt = projectPrompt(element)
  // Only elements at the top that can be changed have a role. In a group the key is absent, which
  // differs from the role "none".
  const textRole = isInFile && !group ? textRoleOf(element) : undefined
  const isStyled = element.kind === "shape" || element.kind === "connector"
  // Optional keys are left out when they have no value. A drawn table takes its size from its
  // tracks, which may differ from the frame in the file, while its corner stays that of the frame.
  const state: ElementState = {
    elementId,
    nodeId: node.nodeId ?? null,
    kind: KINDS[element.kind],
    groupId: group?.elementId ?? null,
    bounds: bounds && drawnTable ? { ...bounds, ...sizeOf(drawnTable) } : bounds,
    rotation: presentationAngleToDegrees(transform?.rotation ?? 0),
    canTransform: isInFile && transform !== undefined,
    textParagraphs: projectText(elementId, element.kind === "shape" ? element.textBody : undefined),
    ...(element.kind === "shape" &&
      element.textBody && { textFrame: projectTextFrame(element.textBody) }),
    ...(textRole && { textRole }),
    ...(isStyled && { shapeStyle: projectStyle(element) }),
    ...(cornerRadius !== undefined && { cornerRadius }),
    ...(prompt && { placeholderPrompt: prompt }),
    ...slide.linesOf(element, transform),
    ...(element.kind === "table" &&
      bounds &&
      drawnTable && { table: projectTable(elementId, element, drawnTable, bounds) })
  }
  if (element.kind !== "group") return [state]
  const { sourceNode, children } = element
  // The group comes before its children, and `flatMap` keeps their drawing order.
  return [
    state,
    ...children.flatMap((child) => {
      // Undefined when the child has no place on the slide that can be told. Its state is still
      // listed, with null bounds and `canTransform` false, and what lies below it gets the
      // transform undefined too.
      const place = placeGroupChild(child.sourceNode, sourceNode, transform)
      return projectElement(slide, child, place, { elementId, isInFile })
    })
  ]
}

/** By what files call placeholders. Dates, footers and numbers stay what they are. */
const ROLES: ReadonlyMap<string | undefined, TextRole> = new Map([
  ["title", "title"],
  ["ctrTitle", "title"],
  ["subTitle", "subTitle"],
  ["body", "body"],
  ["obj", "body"],
  [undefined, "body"]
])

/**
 * "none" is for text outside placeholders. A placeholder of a type that `ROLES` does not list,
 * such as a date, gives undefined.
 */
function textRoleOf(element: ComputedElement): TextRole | undefined {
  if (element.kind !== "shape" || !element.textBody) return undefined
  return element.placeholder ? ROLES.get(element.placeholder.type) : "none"
}

/**
 * A record over all computed kinds, so a new kind does not compile until it has an entry here.
 */
const KINDS: Readonly<Record<ComputedElement["kind"], ElementKind>> = {
  shape: "shape",
  image: "image",
  connector: "connector",
  group: "group",
  table: "table",
  chart: "chart",
  smartArt: "smartArt",
  raw: "other"
}
