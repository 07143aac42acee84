/*
 * Binds one surface's go-to key to a callback and draws nothing.
 */
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import type { ProductSurface } from "#shared/desktop/navigation/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { goToSurfaceCommand } from "./goToSurfaceCommand.ts"

export interface GoToSurfaceHandlerProps {
  readonly surface: ProductSurface
  readonly enabled: boolean
  readonly onRun: () => void
}

/** Answers the surface's go-to command while it is there. */
export function GoToSurfaceHandler({ surface, ...handling }: GoToSurfaceHandlerProps) {
  const keybinding = goToSurfaceCommand(surface)
  // A hook cannot be called conditionally, so the check is made out here: a surface without a
  // command gets no Handler, and with it no binding.
  return keybinding && <Handler keybinding={keybinding} {...handling} />
}

interface HandlerProps extends Omit<GoToSurfaceHandlerProps, "surface"> {
  readonly keybinding: SivoKeybinding
}

function Handler({ keybinding, enabled, onRun }: HandlerProps) {
  useSivoHandleKeybinding({ keybinding, enabled, handler: onRun })
  return null
}
