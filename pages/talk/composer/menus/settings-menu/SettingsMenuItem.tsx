/*
 * Draws one item of the menu's top level as a button with icon, title and arrow. Its behaviour
 * comes from the handlers passed in, which are spread onto the button, except that onPointerOver
 * is called from pointer movement. Focus and highlight go together, so pointer and keys share one
 * current item.
 */
import {
  IconBook,
  IconBookBookmark,
  IconBot,
  IconChevronRightSm,
  type IconComponent,
  IconFolder,
  IconPlug,
  IconSitemap3,
  IconSparkle,
  IconWrench
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { getSubmenuTitle, type Submenu } from "./submenus.ts"
import type { MenuItemEvents } from "./useMenuItemEvents.ts"

/**
 * The Record type demands an entry for each Submenu, so a new name does not compile until it has
 * an icon.
 */
const icons: Readonly<Record<Submenu, IconComponent>> = {
  tools: IconWrench,
  agents: IconBot,
  connectors: IconPlug,
  skills: IconSparkle,
  knowledge: IconBookBookmark,
  projects: IconFolder,
  libraries: IconBook,
  workflows: IconSitemap3,
  folders: IconFolder
}

export interface SettingsMenuItemProps extends MenuItemEvents {
  readonly submenu: Submenu
  readonly isOpen: boolean
  readonly hasAutoFocus: boolean
}

export function SettingsMenuItem({
  submenu,
  isOpen,
  hasAutoFocus,
  onPointerOver,
  ...events
}: SettingsMenuItemProps) {
  const t = useTranslations("Chat.chat_input")
  const Icon = icons[submenu]
  return (
    <button
      ref={hasAutoFocus ? focusOnce : undefined}
      type="button"
      aria-haspopup="dialog"
      aria-expanded={isOpen}
      {...events}
      // A menu may open below a pointer that rests: only one that moves counts. It takes the focus
      // along, or the keys would go on from another item than the one that is lit.
      onPointerMove={(event) => {
        // The submenu is there already; further movement over the item must not set the same state
        // again and again.
        if (isOpen) return
        // Focusing also fires onFocus, but not when the item already has the focus, hence the
        // separate call after it.
        event.currentTarget.focus({ preventScroll: true })
        onPointerOver(event)
      }}
      className="flex min-h-8 items-center gap-2 rounded-control px-2 text-start text-ui-sm outline-none focus:bg-state-hover aria-expanded:bg-state-hover"
    >
      <Icon aria-hidden size={16} className="shrink-0 text-muted" />
      <span className="min-w-0 flex-1 truncate">{t(getSubmenuTitle(submenu))}</span>
      <IconChevronRightSm aria-hidden size={14} className="shrink-0 text-subtle" />
    </button>
  )
}

/**
 * Defined outside the component so that its identity is stable. React calls a ref callback again
 * when the function changes, so an inline one would grab the focus at each render.
 */
const focusOnce = (element: HTMLElement | null): void => element?.focus()
