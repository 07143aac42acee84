/*
 * Holds the state that links the menu's items to their submenus. Pointer, focus and key events on
 * an item set the display, and the display picks the SubmenuContent to render. With enough width
 * that content sits in a popover anchored to the item; otherwise, or where the menu has a single
 * entry, it replaces the items. The submenus share one source of list items, read here once.
 */
import { Direction } from "radix-ui"
import { useState } from "react"
import { IconChevronLeftSm, useReferenceWidth } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import { focusFirstFocusableElement, navigationBoundary } from "../keys/findFocusableElement.ts"
import { ringKeys } from "../keys/walkKeys.ts"
import { useSlashCommandAccess } from "../useSlashCommandAccess.ts"
import { useSlashCommandItems } from "../useSlashCommandItems.ts"
import { useChatInputSettingsMenu } from "./ChatInputSettingsMenuProvider.tsx"
import { makeLeaveHandler } from "./leaveKeys.ts"
import { SettingsMenuItem } from "./SettingsMenuItem.tsx"
import { submenuClasses } from "./submenuClasses.ts"
import { SubmenuContent, type SubmenuContentProps } from "./SubmenuContent.tsx"
import { SubmenuPopover } from "./SubmenuPopover.tsx"
import {
  getOnlyVisibleMenuSubmenu,
  getSubmenuTitle,
  getVisibleSubmenus,
  type MenuSettings,
  type Submenu
} from "./submenus.ts"
import { useMenuItemEvents, type MenuDisplay, type MenuItemEvents } from "./useMenuItemEvents.ts"
import type { ChatInputSettingsMenuPlace } from "./useMenuSettings.ts"

/** In pixels: the menu with a submenu beside it. */
const WIDTH_WITH_SUBMENU = 520

export interface SettingsMenuItemsProps extends Pick<SubmenuContentProps, "onDialogOpenChange"> {
  readonly place: ChatInputSettingsMenuPlace
  readonly settings: MenuSettings
}

/** The menu's top level with one of its submenus: beside it, or in its place where there is no room. */
export function SettingsMenuItems({ place, settings, onDialogOpenChange }: SettingsMenuItemsProps) {
  const t = useTranslations("Chat.chat_input")
  const width = useReferenceWidth(useChatInputSettingsMenu().reference)
  // A width of 519 puts submenus in the menu's place, 520 beside it. An unknown width, null,
  // counts as enough room.
  const shouldUseDrawerSubmenu = width !== null && width < WIDTH_WITH_SUBMENU
  const only = getOnlyVisibleMenuSubmenu(settings)
  // Just the starting value: if skills is the sole entry, the first render already shows its list
  // instead of the items.
  const [display, setDisplay] = useState<MenuDisplay>(only ?? "open")
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  // The items are unmounted while a submenu takes their place, so the one to focus on return has
  // to be remembered here.
  const [lastLeft, setLastLeft] = useState<Submenu | null>(null)
  // State rather than a ref: the element arrives after the popover has rendered, and another
  // render is needed to pass it on to MouseTrap and onSelect.
  const [panel, setPanel] = useState<HTMLElement | null>(null)
  // Read as soon as the menu opens: most lists are there before somebody comes to them.
  const { tools } = useChatInputSurroundings().settings
  const source = useSlashCommandItems({
    access: useSlashCommandAccess(place),
    tools,
    isWanted: true
  })
  const contentProps = { source, onDialogOpenChange }
  const isRightToLeft = Direction.useDirection() === "rtl"

  const registerMenuItem = useMenuItemEvents({
    onActiveDisplayChange: setDisplay,
    // Reached for a submenu beside the menu, when Enter or the arrow key towards it is pressed. In
    // the narrow layout such a press changes the display instead.
    onSelect: () => focusFirstFocusableElement(panel),
    onPrevious: ringKeys.onArrowUp,
    onNext: ringKeys.onArrowDown,
    shouldUseDrawerSubmenu
  })
  /** Puts the submenu beside the item that the pointer or the focus is on. */
  const registerMenuItemWithAnchor = (submenu?: Submenu): MenuItemEvents => {
    const events = registerMenuItem(submenu)
    return {
      ...events,
      onPointerOver: (event) => {
        // Set along with the display that the wrapped handler changes, so the popover never shows
        // one item's submenu beside another. In the narrow layout that handler does nothing here,
        // and the anchor goes unused.
        setAnchor(submenu ? event.currentTarget : null)
        events.onPointerOver(event)
      },
      // The same for the keys, which move the focus without any pointer.
      onFocus: (event) => {
        setAnchor(submenu ? event.currentTarget : null)
        events.onFocus(event)
      }
    }
  }

  // At a width of 400, choosing skills ends up here, while the display "open" falls through to the
  // items below.
  if (display !== "open" && (only || shouldUseDrawerSubmenu)) {
    // Leaving skills, for example, stores "skills" and shows the items again, where
    // SettingsMenuItem then focuses the one with that name.
    const leave = (): void => {
      setLastLeft(display)
      setDisplay("open")
    }
    // A sole submenu has no level above it, so it gets neither the button back nor the arrow key
    // that leaves.
    return (
      <div
        ref={focusFirstInside}
        className={submenuClasses}
        onKeyDownCapture={only ? undefined : makeLeaveHandler(isRightToLeft, leave)}
      >
        {!only && (
          <button
            type="button"
            onClick={leave}
            className="flex h-9 shrink-0 items-center gap-1.5 border-b border-default px-2 text-ui-sm font-medium hover:bg-state-hover"
          >
            <IconChevronLeftSm aria-hidden size={16} />
            {t(getSubmenuTitle(display))}
          </button>
        )}
        <SubmenuContent {...contentProps} submenu={display} hasAutoFocus />
      </div>
    )
  }
  // The popover needs both a display and an anchor. The key on its content makes each submenu
  // start afresh, and hasAutoFocus is false there because the focus has to stay on the item.
  return (
    <div {...navigationBoundary} className="flex w-52 flex-col p-1">
      {getVisibleSubmenus(settings).map((submenu) => (
        <SettingsMenuItem
          key={submenu}
          submenu={submenu}
          isOpen={submenu === display}
          hasAutoFocus={submenu === lastLeft}
          {...registerMenuItemWithAnchor(submenu)}
        />
      ))}
      {display !== "open" && anchor && (
        <SubmenuPopover
          label={t(getSubmenuTitle(display))}
          anchor={anchor}
          panel={panel}
          onPanel={setPanel}
        >
          <SubmenuContent {...contentProps} key={display} submenu={display} hasAutoFocus={false} />
        </SubmenuPopover>
      )}
    </div>
  )
}

/** The item that had the focus is gone. */
function focusFirstInside(element: HTMLElement | null): void {
  // Content that has already focused one of its own elements keeps it. The function is also called
  // with null on unmounting.
  if (element && !element.contains(document.activeElement)) focusFirstFocusableElement(element)
}
