import type { ReactNode } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { SivoKeybindingLabel } from "../../../base/keybindings/index.ts"

/** Inside the tooltip of a button that begins a chat. */
export function NewChatShortcutTooltipContent({ children }: { readonly children: ReactNode }) {
  return (
    <>
      {children}
      <SivoKeybindingLabel keybinding={appCommands.newChat} />
    </>
  )
}
