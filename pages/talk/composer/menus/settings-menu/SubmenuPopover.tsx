/*
 * Shows a submenu in a popover that is open for as long as it is mounted, so a dismissal is passed
 * on as one of the whole menu. The focus is left alone on opening and closing, and the key that
 * leaves the submenu returns it to the item. Once the panel's element is known, MouseTrap is
 * rendered for the way between the two.
 */
import { Direction } from "radix-ui"
import type { ReactNode } from "react"
import {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../../base/design-system/index.ts"
import { useChatInputSettingsMenu } from "./ChatInputSettingsMenuProvider.tsx"
import { makeLeaveHandler } from "./leaveKeys.ts"
import { MouseTrap } from "./MouseTrap.tsx"
import { submenuClasses } from "./submenuClasses.ts"

export interface SubmenuPopoverProps {
  readonly label: string
  /** The menu's item that it belongs to. */
  readonly anchor: HTMLElement
  /** Its own element, once it is there. */
  readonly panel: HTMLElement | null
  /**
   * Used directly as a ref, so it should keep its identity, as a state setter does. A new function
   * at each render would be called with null and the element every time.
   */
  readonly onPanel: (panel: HTMLElement | null) => void
  readonly children: ReactNode
}

/** A submenu beside its menu. The focus stays on the menu's item until somebody goes there. */
export function SubmenuPopover({ label, anchor, panel, onPanel, children }: SubmenuPopoverProps) {
  const { onOpenChange, canDismiss } = useChatInputSettingsMenu()
  const isRightToLeft = Direction.useDirection() === "rtl"
  return (
    <SivoPopover open onOpenChange={(isOpen) => canDismiss && onOpenChange(isOpen)}>
      <SivoPopoverAnchor virtualRef={{ current: anchor }} />
      <SivoPopoverContent
        ref={onPanel}
        side={isRightToLeft ? "left" : "right"}
        sideOffset={8}
        alignOffset={-4}
        aria-label={label}
        className={submenuClasses}
        onOpenAutoFocus={preventDefault}
        onCloseAutoFocus={preventDefault}
        onInteractOutside={(event) => {
          // The anchor's parent holds the menu's items. To this popover they lie outside, so
          // without the check, going to another item would dismiss the menu.
          const isInMenu =
            event.target instanceof Node && anchor.parentElement?.contains(event.target)
          if (isInMenu) event.preventDefault()
        }}
        onKeyDownCapture={makeLeaveHandler(isRightToLeft, () => anchor.focus())}
      >
        {children}
      </SivoPopoverContent>
      {panel && <MouseTrap item={anchor} submenu={panel} />}
    </SivoPopover>
  )
}

/**
 * Keeps the popover from moving the focus: a submenu opened by hovering would otherwise pull it
 * away from the item.
 */
const preventDefault = (event: Event): void => event.preventDefault()
