/*
 * Builds the dock bar from three sources: the panel state and view, the configured collection
 * menus, and the pins. derivePanelDock turns them into an ordered list of menu and pin buttons,
 * and collections that got no button move into the menu at the end. Pins are worked out in usePins
 * from the registered contributions and people's own choices, for the bar and for the checkboxes
 * alike. The exported button components give other code the same look, with the badge's status in
 * the accessible name.
 */
import { useRef, useState, type ReactNode } from "react"
import {
  IconDots,
  IconPlus,
  SivoButton,
  SivoButtonTooltip,
  SivoDropdownMenu,
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuContent,
  SivoDropdownMenuGroup,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { openNewTabOnEdge, openNewTabInGroup, PANEL_NEW_TAB_KIND } from "../dock/newTab.ts"
import { usePanelContext } from "../dock/PanelContext.ts"
import type { PanelBadge } from "../dock/PanelContribution.ts"
import {
  usePanelActions,
  usePanelContribution,
  usePanelPresses,
  usePanelState,
  usePanelView,
  usePinnablePanelContributions
} from "../dock/panelHooks.ts"
import { derivePanelDock } from "./derivePanelDock.ts"
import { useDockPins } from "./dockPins.ts"
import { PanelBadgeSlot, PanelMenuIcon } from "./PanelBadgeSlot.tsx"
import type { PanelDockMenu } from "./PanelDockMenu.ts"
import { PanelDockMenuHeader, PanelDockMenuRow } from "./PanelDockMenuParts.tsx"
import { usePanelDockConfig } from "./PanelDockMenus.tsx"

/** The row of buttons that leads to the page's collections and to the panels that people pinned. */
export function PanelDock() {
  const state = usePanelState()
  const view = usePanelView()
  const { menus } = usePanelDockConfig()
  const { pins } = usePins()
  // One id for the whole bar, so at most one collection menu is open at a time. It also goes into
  // derivePanelDock, which can therefore take the open menu into account.
  const [openMenuId, setOpenMenuId] = useState<string | null>(null)
  const entries = derivePanelDock({ state, view, pins, menus, openMenuId })
  const shown = new Set(entries.map(({ key }) => key))
  // The prefix has to match the keys that derivePanelDock gives to menu entries. If they differed,
  // a collection with its own button would be listed a second time. Menus whose presence is "none"
  // are left out altogether.
  const others = menus.filter((m) => m.presence !== "none" && !shown.has(`menu:${m.id}`))
  return (
    <div className="flex items-center gap-0.5">
      {entries.map((entry) =>
        entry.type === "menu" ? (
          <MenuButton
            key={entry.key}
            menu={entry.menu}
            isOpen={entry.menu.id === openMenuId}
            onOpenChange={(isOpen) => setOpenMenuId(isOpen ? entry.menu.id : null)}
          />
        ) : (
          <PinButton key={entry.key} kind={entry.kind} />
        )
      )}
      <MoreButton others={others} />
    </div>
  )
}

interface MenuButtonProps {
  readonly menu: PanelDockMenu
  /**
   * The parent owns this, since opening one menu has to close the one before.
   */
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/**
 * The count is shown only above zero, and the badge's status is part of both the accessible name
 * and the tooltip.
 */
function MenuButton({ menu, isOpen, onOpenChange }: MenuButtonProps) {
  const { label, badge, icon, count, items } = menu
  return (
    <SivoDropdownMenu open={isOpen} onOpenChange={onOpenChange}>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" aria-label={nameOf(label, badge)} className="px-1.5">
          <DockIcon icon={icon} badge={badge} />
          {count > 0 && <span className="text-ui-xs tabular-nums">{count}</span>}
          <SivoButtonTooltip>{nameOf(label, badge)}</SivoButtonTooltip>
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" className="w-80">
        <PanelDockMenuHeader menu={menu} />
        {items.map((item) => (
          <PanelDockMenuRow key={item.key} item={item} />
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/**
 * Here a press opens the kind through usePanelPresses. PanelDockKindButton leaves the action to
 * its caller.
 */
function PinButton({ kind }: { readonly kind: string }) {
  const { open } = usePanelPresses()
  return <PanelDockKindButton kind={kind} onClick={() => open(kind)} />
}

/** What has no button of its own: other collections, a new tab, and which panels are pinned. */
function MoreButton({ others }: { readonly others: readonly PanelDockMenu[] }) {
  const t = useTranslations("Panels")
  const context = usePanelContext()
  const { openPanelCollection } = usePanelActions()
  const pinnable = usePinnablePanelContributions()
  const { pins, setPinned } = usePins()
  // The menu holds the focus until it has closed. Then it goes to what has opened.
  const chosen = useRef<(() => void) | null>(null)
  // Decides more than the first entry: the other collections are listed only if the registry knows
  // the new tab kind.
  const hasNewTab = context.registry.has(PANEL_NEW_TAB_KIND)
  const openNewTab = (): void => {
    // Reads the store at the moment of the call and not at render, so the group is the one that
    // was focused last when the tab opens. Without such a group, the tab opens on the right edge.
    const { state } = context.store.getSnapshot()
    if (state.lastFocusedGroupId !== null) openNewTabInGroup(context, state.lastFocusedGroupId)
    else openNewTabOnEdge(context, "right")
  }
  // Runs when the menu hands back the focus. If nothing was chosen, as after Escape, it returns
  // early and the focus goes its usual way. Otherwise the default is prevented first, so that the
  // menu's button doesn't take the focus from what opens. The ref is cleared so that the next
  // plain close doesn't run the same action again.
  const runChosen = (event: Event): void => {
    if (!chosen.current) return
    event.preventDefault()
    chosen.current()
    chosen.current = null
  }
  // Only notes the action, and runChosen carries it out. The checkboxes for pins don't pass
  // through here: they act at once and prevent the default of the selection, which keeps the menu
  // open for further changes.
  const choose = (open: () => void) => () => {
    chosen.current = open
  }
  // With neither a new tab nor anything to pin, the menu would be empty, so its button is left
  // out.
  if (!hasNewTab && pinnable.length === 0) return null
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" mode="icon-only" icon={IconDots} aria-label={t("more")}>
          <SivoButtonTooltip>{t("more")}</SivoButtonTooltip>
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" onCloseAutoFocus={runChosen}>
        {hasNewTab && (
          <SivoDropdownMenuItem icon={IconPlus} onSelect={choose(openNewTab)}>
            {t("new_tab")}
          </SivoDropdownMenuItem>
        )}
        {hasNewTab &&
          others.map((menu) => (
            <SivoDropdownMenuItem
              key={menu.id}
              onSelect={choose(() => openPanelCollection(menu.id))}
            >
              {/* In the place of an icon. */}
              <span className="-ms-6">
                <PanelMenuIcon icon={menu.icon} badge={menu.badge} />
              </span>
              {menu.label}
            </SivoDropdownMenuItem>
          ))}
        {pinnable.length > 0 && (
          <>
            {hasNewTab && <SivoDropdownMenuSeparator />}
            <SivoDropdownMenuGroup>
              <SivoDropdownMenuLabel>{t("pinned")}</SivoDropdownMenuLabel>
              {pinnable.map(({ kind, label }) => (
                <SivoDropdownMenuCheckboxItem
                  key={kind}
                  checked={pins.includes(kind)}
                  onCheckedChange={(isPinned) => setPinned(kind, isPinned)}
                  onSelect={(event) => event.preventDefault()}
                >
                  {label}
                </SivoDropdownMenuCheckboxItem>
              ))}
            </SivoDropdownMenuGroup>
          </>
        )}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/** The pinned kinds that this dock knows. Until people choose, those are it that ask for it. */
function usePins() {
  const pinnable = usePinnablePanelContributions()
  const { choices, setPinned } = useDockPins()
  // A stored choice wins, even when it is false, since ?? falls through only on null or undefined.
  // Without a choice, a kind is pinned unless isPinnedAtFirst is false, and a badge pins even that
  // one. So a kind with false and no badge stays out, appears once it gets a badge, and stays away
  // for good when people unpin it.
  const pins = pinnable.filter(
    ({ kind, isPinnedAtFirst, badge }) =>
      choices.get(kind) ?? (isPinnedAtFirst !== false || badge !== undefined)
  )
  // The filter runs over the contributions, so a stored choice for a kind that is not pinnable
  // here has no effect.
  return { pins: pins.map(({ kind }) => kind), setPinned }
}

export interface PanelDockKindButtonProps {
  readonly kind: string
  readonly onClick: () => void
}

/** A button of the dock bar for a kind of panel. Nothing where the dock doesn't know the kind. */
export function PanelDockKindButton({ kind, onClick }: PanelDockKindButtonProps) {
  // A kind can be missing from the registry, and then there is no label or icon to draw a button
  // from.
  const contribution = usePanelContribution(kind)
  if (!contribution) return null
  const { label, icon, badge } = contribution
  return <PanelDockButton label={label} icon={icon} badge={badge} onClick={onClick} />
}

export interface PanelDockButtonProps {
  readonly label: string
  readonly icon: ReactNode
  readonly badge?: PanelBadge | undefined
  readonly onClick: () => void
}

/** A button of the dock bar. */
export function PanelDockButton({ label, icon, badge, onClick }: PanelDockButtonProps) {
  return (
    <SivoButton
      variant="ghost"
      aria-label={nameOf(label, badge)}
      className="px-1.5"
      onClick={onClick}
    >
      <DockIcon icon={icon} badge={badge} />
      <SivoButtonTooltip>{nameOf(label, badge)}</SivoButtonTooltip>
    </SivoButton>
  )
}

interface DockIconProps {
  readonly icon: ReactNode
  readonly badge: PanelBadge | undefined
}

/**
 * The wrapper is positioned, because the badge inside is placed absolutely at its corner.
 */
function DockIcon({ icon, badge }: DockIconProps) {
  return (
    <span className="relative grid size-4 place-items-center [&>svg]:size-4">
      {icon}
      <PanelBadgeSlot kind={badge?.kind} isAnimated />
    </span>
  )
}

/**
 * Puts the status into words, since the mark itself is hidden from screen readers. The label
 * "Files" with the status "2 failed" reads "Files, 2 failed", and without a badge it stays
 * "Files".
 */
function nameOf(label: string, badge: PanelBadge | undefined): string {
  return badge ? `${label}, ${badge.status}` : label
}
