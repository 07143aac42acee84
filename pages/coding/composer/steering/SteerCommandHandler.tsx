import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"

export interface SteerCommandHandlerProps {
  readonly enabled: boolean
  readonly handler: () => void
}

/** Lets the keys of the command say something to the turn that runs. */
export function SteerCommandHandler({ enabled, handler }: SteerCommandHandlerProps) {
  useSivoHandleKeybinding({ keybinding: appCommands.steer, enabled, handler })
  return null
}
