import { appCommands } from "#shared/keybindings/index.ts"
import type { ReactNode } from "react"
import { SivoKeybindingLabel } from "../../keybindings/index.ts"

/** Inside the tooltip of a button that begins a chat. */
export function NewChatShortcutTooltipContent({ children }: { readonly children: ReactNode }) {
  return (
    <>
      {children}
      <SivoKeybindingLabel keybinding={appCommands.newChat} />
    </>
  )
}
