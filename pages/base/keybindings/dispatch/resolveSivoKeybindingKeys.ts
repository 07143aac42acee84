/*
 * Works out which keys of each command still reach it from the present focus. A key drops out when
 * the user is writing and it belongs to the text, or when a region between the focus and the
 * command's own one keeps it. A command that loses all its keys stays in the result with an empty
 * list.
 */
import {
  sivoKeyCombosOverlap,
  type SivoKeybinding,
  type SivoKeybindingBoundary,
  type SivoKeyCombo
} from "#shared/desktop/keybindings/index.ts"
import type { SivoKeymapResolver } from "../keymap/SivoKeymapResolver.ts"
import type { FocusedBoundary } from "./boundaryMarks.ts"
import { isSivoKeyComboAllowedInFocusedInput } from "./isSivoKeyComboAllowedInFocusedInput.ts"

export interface FocusContext {
  readonly inTextInput: boolean
  /** The innermost first. */
  readonly boundaries: readonly FocusedBoundary[]
}

/** The keys by which a command can be reached from where the focus is. */
export interface CommandKeys {
  readonly commandId: string
  /** The region in which the command lives. */
  readonly boundaryId: string | null
  readonly bindings: readonly SivoKeyCombo[]
}

export function resolveSivoKeybindingKeys(
  commands: readonly SivoKeybinding[],
  { platform, resolve }: SivoKeymapResolver,
  { inTextInput, boundaries }: FocusContext
): readonly CommandKeys[] {
  return commands.map((command) => {
    const inner = boundariesInside(command.boundary, boundaries)
    const isReserved = (binding: SivoKeyCombo) =>
      (inTextInput && !isSivoKeyComboAllowedInFocusedInput(binding, platform)) ||
      inner.some(
        ({ boundary, reservedWhen }) =>
          boundaryKeepsBinding(boundary, command.id) ||
          reservedWhen.some(
            ({ binding: reserved, when }) =>
              sivoKeyCombosOverlap(reserved, binding, platform) && when()
          )
      )
    return {
      commandId: command.id,
      boundaryId: command.boundary?.id ?? null,
      bindings: (resolve(command)?.bindings ?? []).filter((binding) => !isReserved(binding))
    }
  })
}

/** The focused regions between the focus and the command's own one. */
function boundariesInside(
  own: SivoKeybindingBoundary | undefined,
  boundaries: readonly FocusedBoundary[]
): readonly FocusedBoundary[] {
  // With the focus in A inside B, a command of B has only A in its way and a command of A has
  // nothing. A command of the page finds no place, so both regions can keep its keys.
  const place = boundaries.findIndex(({ boundary }) => boundary.id === own?.id)
  return place === -1 ? boundaries : boundaries.slice(0, place)
}

function boundaryKeepsBinding({ keys }: SivoKeybindingBoundary, commandId: string): boolean {
  // The list names commands, not keys: one that is missing from it loses all its bindings here.
  return !keys.allowedCommands.some(({ id }) => id === commandId)
}
