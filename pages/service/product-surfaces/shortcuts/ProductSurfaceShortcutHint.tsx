/*
 * Draws the key label of a surface, found by the same lookup that the handler binds, or nothing
 * for a surface without a command.
 */
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { SivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { goToSurfaceCommand } from "./goToSurfaceCommand.ts"

/** The keys that open the surface. */
export function ProductSurfaceShortcutHint({ surface }: { readonly surface: ProductSurface }) {
  const keybinding = goToSurfaceCommand(surface)
  return keybinding && <SivoKeybindingLabel keybinding={keybinding} />
}
