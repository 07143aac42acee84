import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** An element behind all groups that it lies in, the outermost first. */
function levelsOf({ elements }: SlideState, element: ElementState): readonly ElementState[] {
  const group = elements.find(({ elementId }) => elementId === element.groupId)
  return group ? [...levelsOf({ elements } as SlideState, group), element] : [element]
}

/** What a press means: the outermost group, or what is selected already of those around the element. */
export function pressedLevel(
  slide: SlideState,
  element: ElementState,
  selectedIds: readonly string[]
): ElementState {
  const levels = levelsOf(slide, element)
  const selected = levels.findLast(({ elementId }) => selectedIds.includes(elementId))
  if (selected) return selected
  // Beside an element of a group one finds the others of that group first.
  const openGroups = new Set(
    slide.elements.flatMap(({ elementId, groupId }) =>
      selectedIds.includes(elementId) && groupId !== null ? [groupId] : []
    )
  )
  return levels.find(({ groupId }) => openGroups.has(groupId ?? "")) ?? levels[0]!
}

/** One step further in, towards the element. */
export function nextLevel(
  slide: SlideState,
  element: ElementState,
  { elementId }: ElementState
): ElementState {
  const levels = levelsOf(slide, element)
  return levels[levels.findIndex((level) => level.elementId === elementId) + 1] ?? element
}
