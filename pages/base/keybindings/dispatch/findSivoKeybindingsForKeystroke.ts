import {
  matchSivoKeystroke,
  sivoKeyPosition,
  type SivoKeyboardLayout,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import type { FocusedBoundary } from "./boundaryMarks.ts"
import { keystrokeOf, type KeyEvent } from "./keystrokeOf.ts"
import type { CommandKeys } from "./resolveSivoKeybindingKeys.ts"

/**
 * The commands that a key press means, the first to be asked first: those of inner regions before outer
 * ones, and in each region those that go by the key's place before those that go by its character.
 */
export function findSivoKeybindingsForKeystroke(
  commandKeys: readonly CommandKeys[],
  focusedBoundaries: readonly Pick<FocusedBoundary, "boundary">[],
  event: KeyEvent,
  platform: SivoPlatform,
  layout: SivoKeyboardLayout
): readonly string[] {
  const keystroke = keystrokeOf(event)
  const isAtPlace = (binding: SivoKeyCombo) =>
    binding.type === "chord" && sivoKeyPosition(binding.key, layout) !== undefined
  const matches = commandKeys.flatMap(({ commandId, boundaryId, bindings }) => {
    const matched = bindings.filter((binding) =>
      matchSivoKeystroke(binding, keystroke, platform, layout)
    )
    return matched.length > 0 ? [{ commandId, boundaryId, isByPlace: matched.some(isAtPlace) }] : []
  })
  const boundaryIds = new Set([...focusedBoundaries.map(({ boundary }) => boundary.id), null])
  return [...boundaryIds].flatMap((id) =>
    matches
      .filter(({ boundaryId }) => boundaryId === id)
      .toSorted((left, right) => Number(right.isByPlace) - Number(left.isByPlace))
      .map(({ commandId }) => commandId)
  )
}
