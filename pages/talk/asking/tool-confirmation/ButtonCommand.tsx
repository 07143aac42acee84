import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { useSivoDeviceType } from "../../../base/design-system/index.ts"
import { useSivoHandleKeybinding, useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"

export interface ButtonCommandProps {
  readonly command: SivoKeybinding
  /** Pressed by the command's keys. */
  readonly button: HTMLElement | null
}

/** The keys of a button, after its text. */
export function ButtonCommand({ command, button }: ButtonCommandProps) {
  const { primary } = useSivoKeybindingLabel(command)
  const isNarrow = useSivoDeviceType() === "mobile"
  useSivoHandleKeybinding({
    keybinding: command,
    enabled: true,
    handler: () => button?.click()
  })
  if (primary === null || isNarrow) return null
  return (
    <span
      data-slot="shortcut"
      dir="ltr"
      className="text-ui-xs font-regular tracking-wider opacity-80 group-aria-busy/button:invisible"
    >
      {primary}
    </span>
  )
}
