/*
 * Opens a popover above the bar's button and decides where the focus goes when it opens, while it
 * is open and when it closes. Whether it is open belongs to the caller; the only state here is
 * whether a dialog of one of its items is open, and that blocks closing. Opened by pointer, the
 * menu takes the focus as a whole, and the arrow keys then lead into its items.
 */
import { useState } from "react"
import {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../../design-system/index.ts"
import { useTranslations } from "../../../../i18n/index.ts"
import { useChatComposer } from "../../form/ChatInputContext.ts"
import { isFieldInUse } from "../../form/isOverlayInUse.ts"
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
   * The element itself and not a ref, so the caller must have it mounted before it renders this
   * menu. Its form is the reference handed to the provider.
   */
  readonly button: HTMLButtonElement
  readonly place: ChatInputSettingsMenuPlace
  readonly settings: MenuSettings
}

/** What opens at the button in the composer's bar. */
export function SettingsMenu({ open, onOpenChange, button, place, settings }: SettingsMenuProps) {
  const t = useTranslations("Chat.chat_input.settings_menu")
  const composer = useChatComposer()
  const [isDialogOpen, setIsDialogOpen] = useState(false)
  // A press or a focus change in a dialog counts as outside the popover. Without this the menu
  // would close under the dialog that one of its items has opened.
  const canDismiss = !isDialogOpen
  return (
    <ChatInputSettingsMenuProvider
      open={open}
      onOpenChange={onOpenChange}
      reference={button.form}
      canDismiss={canDismiss}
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
            // By default the popover focuses its first focusable element. That is kept for the
            // keyboard; for the pointer the content itself gets the focus, so that keys still
            // reach the handler below.
            event.preventDefault()
            if (event.currentTarget instanceof HTMLElement) event.currentTarget.focus()
          }}
          onKeyDown={enterByKeys}
          onInteractOutside={(event) => {
            // The button closes the menu itself.
            if (event.target instanceof Node && button.contains(event.target))
              event.preventDefault()
          }}
          onCloseAutoFocus={(event) => {
            // Closing would otherwise pull the focus out of a field that the user has already gone
            // to.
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
    </ChatInputSettingsMenuProvider>
  )
}

/** The way in, while the focus is on the menu as a whole. */
const enterByKeys = makeKeyboardNavigationHandler({
  // The key event also bubbles up from the items. Only when the menu itself is the target may this
  // act, or each press inside a list would jump back to the first element.
  onArrowDown: ({ target, currentTarget }) => {
    if (target === currentTarget) focusFirstFocusableElement(currentTarget)
  },
  // Up enters from the other end, at the last element.
  onArrowUp: ({ target, currentTarget }) => {
    if (target === currentTarget) focusLastFocusableElement(currentTarget)
  }
})
