/*
 * Looks up the surface's keybinding and draws its label. A surface without a command gives
 * `undefined`, and then nothing is drawn.
 */
import type { ProductSurface } from "#shared/navigation/index.ts"
import { SivoKeybindingLabel } from "../../keybindings/index.ts"
import { goToSurfaceCommand } from "./goToSurfaceCommand.ts"

/** The keys that open the surface. */
export function ProductSurfaceShortcutHint({ surface }: { readonly surface: ProductSurface }) {
  const keybinding = goToSurfaceCommand(surface)
  return keybinding && <SivoKeybindingLabel keybinding={keybinding} />
}
