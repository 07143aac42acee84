import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { cn, useSivoDeviceType } from "../../../base/design-system/index.ts"
import { useSivoHandleKeybinding, useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"

export interface ButtonCommandProps {
  readonly command: SivoKeybinding
  /** Pressed by the command's keys. */
  readonly button: HTMLElement | null
  /** The keys mean something else for now. */
  readonly isOff?: boolean
}

/** The keys of a button, after its text. */
export function ButtonCommand({ command, button, isOff = false }: ButtonCommandProps) {
  const { primary } = useSivoKeybindingLabel(command)
  const isNarrow = useSivoDeviceType() === "mobile"
  useSivoHandleKeybinding({
    keybinding: command,
    enabled: !isOff,
    handler: () => button?.click()
  })
  if (primary === null || isNarrow) return null
  return (
    <span
      data-slot="shortcut"
      dir="ltr"
      className={cn(
        "text-ui-xs font-regular tracking-wider opacity-80 group-aria-busy/button:invisible",
        // Its place stays, and so do the buttons beside it.
        isOff && "invisible"
      )}
    >
      {primary}
    </span>
  )
}
