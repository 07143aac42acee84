import type { SivoKeybinding, SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { SPECIFIC_TO_GENERIC_MODIFIER } from "../accelerators/acceleratorNames.ts"
import { bindingToAccelerator } from "../accelerators/bindingToAccelerator.ts"
import { splitAcceleratorParts } from "../accelerators/splitAcceleratorParts.ts"
import { getDesktopKeymap } from "../keymap/DesktopKeymap.ts"
import { toShellAccelerator } from "./toShellAccelerator.ts"

/** The user's own keys for a command, as menus show them, or nothing. */
export function getMenuAccelerator(command: SivoKeybinding): string | undefined {
  return chooseMenuAccelerator(getDesktopKeymap().bindings[command.id] ?? [])
}

/** A menu cannot say that only one of two Ctrl keys is meant, so keys without a side come first. */
export function chooseMenuAccelerator(bindings: readonly SivoKeyCombo[]): string | undefined {
  const accelerators = bindings
    .map(bindingToAccelerator)
    .filter((accelerator) => toShellAccelerator(accelerator) !== undefined)
  const chosen = accelerators.find(isExactShellAccelerator) ?? accelerators[0]
  return chosen && toShellAccelerator(chosen)
}

function isExactShellAccelerator(accelerator: string): boolean {
  return !splitAcceleratorParts(accelerator).some((part) => SPECIFIC_TO_GENERIC_MODIFIER.has(part))
}
