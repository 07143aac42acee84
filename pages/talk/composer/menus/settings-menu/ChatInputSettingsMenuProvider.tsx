import { createContext, useContext, useMemo, type ReactNode } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"

export interface ChatInputSettingsMenuState {
  readonly open: boolean
  readonly onOpenChange: (open: boolean) => void
  /** The composer, whose width the menu keeps to. */
  readonly reference: unknown
  /** False while a dialog of the menu is open: a press there is no press outside. */
  readonly canDismiss: boolean
  /** Closes the menu and leads to a connection. Null adds a connector. */
  readonly openConnector: (connector: Connector | null) => void
  readonly afterClose: (task: () => void) => void
}

const ChatInputSettingsMenuContext = createContext<ChatInputSettingsMenuState | null>(null)

/** Shares the state of a composer's settings menu with its parts. */
export function ChatInputSettingsMenuProvider({
  open,
  onOpenChange,
  reference,
  canDismiss,
  openConnector,
  afterClose,
  children
}: ChatInputSettingsMenuState & { readonly children: ReactNode }) {
  const state = useMemo(
    () => ({ open, onOpenChange, reference, canDismiss, openConnector, afterClose }),
    [open, onOpenChange, reference, canDismiss, openConnector, afterClose]
  )
  return <ChatInputSettingsMenuContext value={state}>{children}</ChatInputSettingsMenuContext>
}

export function useChatInputSettingsMenu(): ChatInputSettingsMenuState {
  const state = useContext(ChatInputSettingsMenuContext)
  if (!state) throw new Error("There is no settings menu around this component")
  return state
}
