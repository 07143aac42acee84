import { GO_TO_SURFACE_COMMANDS, type SivoKeybinding } from "#shared/keybindings/index.ts"
import type { ProductSurface } from "#shared/navigation/index.ts"

/** The command that opens the surface. Some have none. */
export function goToSurfaceCommand(surface: ProductSurface): SivoKeybinding | undefined {
  const commands: Partial<Record<ProductSurface, SivoKeybinding>> = GO_TO_SURFACE_COMMANDS
  return commands[surface]
}
