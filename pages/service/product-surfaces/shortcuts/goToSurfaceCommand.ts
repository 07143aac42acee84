import { GO_TO_SURFACE_COMMANDS, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"

/** The command that opens the surface. Some have none. */
export function goToSurfaceCommand(surface: ProductSurface): SivoKeybinding | undefined {
  const commands: Partial<Record<ProductSurface, SivoKeybinding>> = GO_TO_SURFACE_COMMANDS
  return commands[surface]
}
