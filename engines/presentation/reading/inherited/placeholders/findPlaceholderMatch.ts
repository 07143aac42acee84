/*
 * Finds the placeholders of layout and master that a placeholder inherits from. The layout is
 * searched by family and index first, then by family alone among those whose index no placeholder
 * of the slide uses; the master is searched by family. What is derived from the shapes is
 * remembered in weak maps, by the slide's array of shapes and by the match context, so these
 * arrays must not be changed in place after a first search.
 */
import { createFinder, withoutUndefined } from "../../../../office-files/index.ts"
import type { Placeholder, ShapeNode } from "../../shapes/ShapeNode.ts"
import type { ComputeContext, PlaceholderMatch, SourceLayer } from "../ComputeContext.ts"
import {
  effectiveIndex,
  placeholderFamily,
  type PlaceholderFamily,
  placeholderOf
} from "./placeholderFamily.ts"

/** Where a placeholder's counterparts are looked for. */
export interface MatchContext {
  readonly layoutShapes: readonly ShapeNode[]
  readonly masterShapes: readonly ShapeNode[]
  /** Those of the slide's own placeholders. */
  readonly claimedLayoutIndexes: ReadonlySet<number>
}

type Templates = Pick<ComputeContext, "layout" | "master" | "slideShapes">

/** PowerPoint gives it to placeholders that a change of the layout left behind. */
export const ORPHANED_PLACEHOLDER_INDEX = 4294967295

/** The placeholders of layout and master that a node inherits from; nothing for any other node. */
export function templatePlaceholderMatch(
  context: Templates,
  node: ShapeNode,
  layer: SourceLayer
): PlaceholderMatch | undefined {
  // Nothing lies beyond the master, so its own placeholders have no match.
  if (!placeholderOf(node) || layer === "master") return undefined
  const slideContext = matchContextOf(context)
  // A node of the layout is searched for in a list of itself alone, so it becomes its own
  // layoutNode, and its family leads on to the master.
  return findPlaceholderMatch(
    layer === "layout" ? { ...slideContext, layoutShapes: [node] } : slideContext,
    node
  )
}

/**
 * One shared array, as contexts are compared by identity: a fresh empty one for each call would
 * never match what is remembered.
 */
const NO_SHAPES: readonly ShapeNode[] = []
const matchContexts = new WeakMap<readonly ShapeNode[], MatchContext>()

/** One for a slide, however many placeholders ask. */
function matchContextOf({ layout, master, slideShapes = NO_SHAPES }: Templates): MatchContext {
  const { shapes: layoutShapes } = layout ?? { shapes: NO_SHAPES }
  const { shapes: masterShapes } = master ?? { shapes: NO_SHAPES }
  const known = matchContexts.get(slideShapes)
  // Only the latest pair of layout and master is kept for an array of slide shapes; another pair
  // replaces it.
  if (known?.layoutShapes === layoutShapes && known.masterShapes === masterShapes) return known
  const claimedLayoutIndexes = claimedLayoutPlaceholderIndexes(slideShapes)
  const context = { layoutShapes, masterShapes, claimedLayoutIndexes }
  matchContexts.set(slideShapes, context)
  return context
}

function claimedLayoutPlaceholderIndexes(slideShapes: readonly ShapeNode[]): ReadonlySet<number> {
  return new Set(
    slideShapes.flatMap((node) => {
      const placeholder = placeholderOf(node)
      return placeholder ? effectiveIndex(placeholder) : []
    })
  )
}

function findPlaceholderMatch(
  context: MatchContext,
  node: ShapeNode
): PlaceholderMatch | undefined {
  const placeholder = placeholderOf(node)
  if (!placeholder) return undefined
  const layoutNode =
    findByFamilyAndIndex(context.layoutShapes, familyAndIndex(placeholder)) ??
    findLayoutPlaceholderByType(context, placeholder)
  const family = placeholderFamily((layoutNode && placeholderOf(layoutNode)) ?? placeholder)
  // A master has one placeholder of each family.
  const masterNode = findByFamily(context.masterShapes, family)
  return layoutNode || masterNode ? withoutUndefined({ layoutNode, masterNode }) : undefined
}

const familyAndIndex = (placeholder: Placeholder): string =>
  `${placeholderFamily(placeholder)} ${effectiveIndex(placeholder)}`

const findByFamilyAndIndex = createPlaceholderFinder(familyAndIndex)
const findByFamily = createPlaceholderFinder(placeholderFamily)

function createPlaceholderFinder(keyOf: (placeholder: Placeholder) => string) {
  return createFinder<ShapeNode>((node) => {
    const placeholder = placeholderOf(node)
    // Real keys start with the name of a family and are never empty, so other shapes can't be
    // found by them.
    return placeholder ? keyOf(placeholder) : ""
  })
}

/** Only where a single one is left: a guess would put texts into each other's places. */
export function findLayoutPlaceholderByType(
  context: Omit<MatchContext, "masterShapes">,
  placeholder: Placeholder
): ShapeNode | undefined {
  if (effectiveIndex(placeholder) === ORPHANED_PLACEHOLDER_INDEX) return undefined
  // This pays off because matchContextOf hands out the same object for all placeholders of a
  // slide.
  let unclaimed = unclaimedPlaceholders.get(context)
  if (!unclaimed) unclaimedPlaceholders.set(context, (unclaimed = collectUnclaimed(context)))
  return unclaimed.get(placeholderFamily(placeholder))
}

type UnclaimedPlaceholders = ReadonlyMap<PlaceholderFamily, ShapeNode | undefined>

const unclaimedPlaceholders = new WeakMap<object, UnclaimedPlaceholders>()

function collectUnclaimed({
  layoutShapes,
  claimedLayoutIndexes
}: Omit<MatchContext, "masterShapes">): UnclaimedPlaceholders {
  const unclaimed = new Map<PlaceholderFamily, ShapeNode | undefined>()
  for (const node of layoutShapes) {
    const placeholder = placeholderOf(node)
    // Claims go by index alone, whatever the family: a slide's title without an index claims 0,
    // and with it each layout placeholder that has no index or 0.
    if (!placeholder || claimedLayoutIndexes.has(effectiveIndex(placeholder))) continue
    const family = placeholderFamily(placeholder)
    // A second one of the family turns the entry to undefined, and the key stays, so a third can't
    // slip in as if it were the only one.
    unclaimed.set(family, unclaimed.has(family) ? undefined : node)
  }
  return unclaimed
}
