import { useState } from "react"
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  cn,
  SivoButton,
  useSivoDeviceType,
  type SivoButtonProps
} from "../../base/design-system/index.ts"
import { useSivoHandleKeybinding, useSivoKeybindingLabel } from "../../base/keybindings/index.ts"

export interface CommandButtonProps extends Omit<SivoButtonProps, "ref"> {
  /** Its keys press the button, and stand after its text. */
  readonly command: SivoKeybinding | undefined
  /** The keys mean something else for now. */
  readonly hasOtherKeys?: boolean
}

/** A button of a card that asks. */
export function CommandButton({
  command,
  hasOtherKeys = false,
  children,
  ...buttonProps
}: CommandButtonProps) {
  const [button, setButton] = useState<HTMLElement | null>(null)
  return (
    <SivoButton {...buttonProps} ref={setButton}>
      {children}
      {command && <ButtonKeys command={command} button={button} isOff={hasOtherKeys} />}
    </SivoButton>
  )
}

interface ButtonKeysProps {
  readonly command: SivoKeybinding
  readonly button: HTMLElement | null
  readonly isOff: boolean
}

function ButtonKeys({ command, button, isOff }: ButtonKeysProps) {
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
