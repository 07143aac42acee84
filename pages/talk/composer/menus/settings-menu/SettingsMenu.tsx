/*
 * Shows the settings menu in a popover anchored to a button that the caller renders, with the
 * connector dialog as its sibling. The provider around both hands the open state, the dismissal
 * rule, the way to open a connector and a queue of tasks to the components inside. Opening a
 * connector closes the popover, while the dialog lives on in this component's state. When the
 * popover closes, the queued tasks run first and the question of where the focus goes comes after
 * them.
 */
import { useCallback, useState } from "react"
import { useFormContext } from "react-hook-form"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { ConnectorDialog, getLocalizedConnectorName } from "../../../../parts/connectors/index.ts"
import { useIntegrationsContext } from "../../chips/chipContexts.ts"
import { useChatComposer, useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import { isFieldInUse } from "../../form/isOverlayInUse.ts"
import type { ChatInputRecord } from "../../input-data/ChatInputRecord.ts"
import { isSettingWrite } from "../../settings/ChatInputSettings.ts"
import {
  focusFirstFocusableElement,
  focusLastFocusableElement
} from "../keys/findFocusableElement.ts"
import { makeKeyboardNavigationHandler } from "../keys/makeKeyboardNavigationHandler.ts"
import { ChatInputSettingsMenuProvider } from "./ChatInputSettingsMenuProvider.tsx"
import { SettingsMenuItems } from "./SettingsMenuItems.tsx"
import type { MenuSettings } from "./submenus.ts"
import type { ChatInputSettingsMenuPlace } from "./useMenuSettings.ts"

export interface SettingsMenuProps {
  readonly open: boolean
  readonly onOpenChange: (open: boolean) => void
  /**
   * Serves twice: the popover is placed at it, and its form is the provider's reference, by whose
   * width SettingsMenuItems decides whether a submenu fits beside the menu.
   */
  readonly button: HTMLButtonElement
  readonly place: ChatInputSettingsMenuPlace
  readonly settings: MenuSettings
}

/** What opens at the button in the composer's bar. */
export function SettingsMenu({ open, onOpenChange, button, place, settings }: SettingsMenuProps) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const composer = useChatComposer()
  const { changeIntegrations } = useIntegrationsContext()
  const locale = useLocale()
  const { connectors } = useChatInputSurroundings().settings
  const { getValues } = useFormContext<ChatInputRecord>()
  // Reported by the submenus through onDialogOpenChange. The connector dialog below has its own
  // state and does not count here.
  const [isDialogOpen, setIsDialogOpen] = useState(false)
  // While a submenu has a dialog open, the popover's own requests to close, as by Escape or a
  // press outside, are dropped. Direct calls of onOpenChange still go through.
  const canDismiss = !isDialogOpen
  // One Set for the component's whole life. Adding to it causes no render, and a function added
  // twice runs once.
  const [afterClose] = useState(() => new Set<() => void>())
  // Stays the same function between renders because the Set never changes; void drops the Set that
  // add returns.
  const runAfterClose = useCallback((task: () => void) => void afterClose.add(task), [afterClose])
  /** Undefined while its dialog is closed; null adds one. */
  const [connector, setConnector] = useState<Connector | null>()
  // The dialog is rendered outside the popover's content, so it survives the closing that this
  // asks for.
  const openConnector = (connector: Connector | null): void => {
    setConnector(connector)
    onOpenChange(false)
  }
  /** Whoever connects a service here wants to use it at once. */
  const chooseConnector = (connected: Connector): void => {
    // A service may be connected where the composer does not let the choice of connectors change;
    // the form is then left as it is.
    if (!isSettingWrite(connectors)) return
    const { id, icon_url: iconUrl } = connected
    const name = getLocalizedConnectorName(connected, locale)
    // Read from the form at the time of the call. A connector already chosen is taken out first,
    // so it moves to the end instead of appearing twice: with a and b chosen, connecting a gives
    // b, a.
    const others = getValues("connectors").filter((other) => other.id !== id)
    changeIntegrations([...others, { id, name, ...(iconUrl && { iconUrl }) }])
  }
  return (
    <ChatInputSettingsMenuProvider
      open={open}
      onOpenChange={onOpenChange}
      reference={button.form}
      canDismiss={canDismiss}
      openConnector={openConnector}
      afterClose={runAfterClose}
    >
      <SivoPopover open={open} onOpenChange={(isOpen) => canDismiss && onOpenChange(isOpen)}>
        <SivoPopoverAnchor virtualRef={{ current: button }} />
        <SivoPopoverContent
          side="top"
          aria-label={t("name")}
          className="flex w-auto flex-col overflow-clip p-0"
          onOpenAutoFocus={(event) => {
            // Whoever has opened it with the pointer goes on with it: no submenu opens by itself.
            if (button.matches(":focus-visible")) return
            // Otherwise the popover would focus its first item, and an item that gets the focus
            // shows its submenu.
            event.preventDefault()
            // With the focus on the popover itself, the arrow keys still reach enterByKeys.
            if (event.currentTarget instanceof HTMLElement) event.currentTarget.focus()
          }}
          onKeyDown={enterByKeys}
          onInteractOutside={(event) => {
            // The button closes the menu itself.
            if (event.target instanceof Node && button.contains(event.target))
              event.preventDefault()
          }}
          onCloseAutoFocus={(event) => {
            // Runs before isFieldInUse is asked, so a task that moves the focus can influence the
            // answer.
            for (const task of afterClose) task()
            // Each task belongs to one closing; left in the Set, it would run again at the next.
            afterClose.clear()
            // A field that somebody is already using keeps the focus; otherwise the composer gets
            // it back.
            if (isFieldInUse()) event.preventDefault()
            else composer.takeFocusBack(event)
          }}
        >
          <SettingsMenuItems
            place={place}
            settings={settings}
            onDialogOpenChange={setIsDialogOpen}
          />
        </SivoPopoverContent>
      </SivoPopover>
      {connector !== undefined && (
        <ConnectorDialog
          connector={connector}
          onConnected={chooseConnector}
          onClose={() => setConnector(undefined)}
        />
      )}
    </ChatInputSettingsMenuProvider>
  )
}

/** The way in, while the focus is on the menu as a whole. */
const enterByKeys = makeKeyboardNavigationHandler({
  // Key presses also bubble up from the items, which move the focus themselves. Acting on those
  // too would throw the focus back to the first item.
  onArrowDown: ({ target, currentTarget }) => {
    if (target === currentTarget) focusFirstFocusableElement(currentTarget)
  },
  // Going up from the menu as a whole enters it at its end.
  onArrowUp: ({ target, currentTarget }) => {
    if (target === currentTarget) focusLastFocusableElement(currentTarget)
  }
})
