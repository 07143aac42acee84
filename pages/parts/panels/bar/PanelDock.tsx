/*
 * Draws a row of buttons for collections and pinned panels, with a menu at its end for the rest.
 * Panel state, view, pins and the open menu go into `derivePanelDock`, whose entries become either
 * a dropdown or a button that opens or focuses a panel. Menus that get no entry are handed to the
 * last menu, which also opens new tabs and changes the pins. The row and that menu both read the
 * pins through `usePins`, so they apply the same default and the same filter.
 */
import { useState, type ReactNode } from "react"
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
import type { PanelBadge, PanelContribution } from "../dock/PanelContribution.ts"
import {
  usePanelActions,
  usePanelInternalActions,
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
  const { registry } = usePanelContext()
  const { menus } = usePanelDockConfig()
  const { pins } = usePins()
  // One id for the whole row, so at most one of the collection menus is open at a time. It also
  // goes into `derivePanelDock`, so the choice of entries can depend on it.
  const [openMenuId, setOpenMenuId] = useState<string | null>(null)
  const entries = derivePanelDock({ state, view, pins, menus, openMenuId })
  // Keys of menu entries have to read `menu:` plus the menu's id, as the next step looks them up
  // in that form. With a menu "files" in the row, "menu:files" is in the set and the menu is not
  // offered a second time. A menu whose presence is "none" is left out of both places here.
  const shown = new Set(entries.map(({ key }) => key))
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
          <PinButton key={entry.key} contribution={registry.get(entry.kind)!} />
        )
      )}
      <MoreButton others={others} />
    </div>
  )
}

interface MenuButtonProps {
  readonly menu: PanelDockMenu
  /**
   * Held by the dock and not by the button, so that opening one menu replaces the id of the one
   * before.
   */
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

function MenuButton({ menu, isOpen, onOpenChange }: MenuButtonProps) {
  // The comparison `count > 0` gives false for an empty collection, which React leaves out. A bare
  // `count &&` would print a 0 beside the icon.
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

function PinButton({ contribution }: { readonly contribution: PanelContribution }) {
  const { kind, label, badge, icon } = contribution
  const { openOrFocusContribution } = usePanelActions()
  const { focusShownTab } = usePanelInternalActions()
  return (
    <PanelDockButton
      label={label}
      icon={icon}
      badge={badge}
      onClick={() => {
        // The panel has to exist before its tab can take the focus, so the id comes first. Null
        // means there is no instance to focus, and the click ends there.
        const instanceId = openOrFocusContribution(kind)
        if (instanceId !== null) focusShownTab(kind, instanceId)
      }}
    />
  )
}

/** What has no button of its own: other collections, a new tab, and which panels are pinned. */
function MoreButton({ others }: { readonly others: readonly PanelDockMenu[] }) {
  const t = useTranslations("Panels")
  const context = usePanelContext()
  const { openPanelCollection } = usePanelActions()
  const pinnable = usePinnablePanelContributions()
  const { pins, setPinned } = usePins()
  const hasNewTab = context.registry.has(PANEL_NEW_TAB_KIND)
  // Stands below all the hooks, because React needs the same hooks in the same order on each
  // render, also on those that show nothing.
  if (!hasNewTab && pinnable.length === 0) return null
  const openNewTab = (): void => {
    // Read at the time of the click and not while rendering, so the tab goes to the group that was
    // focused last by then.
    const { state } = context.store.getSnapshot()
    // Null means that no group has had the focus, so there is none to join and the tab opens on
    // the right edge instead.
    if (state.lastFocusedGroupId !== null) openNewTabInGroup(context, state.lastFocusedGroupId)
    else openNewTabOnEdge(context, "right")
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" mode="icon-only" icon={IconDots} aria-label={t("more")}>
          <SivoButtonTooltip>{t("more")}</SivoButtonTooltip>
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {hasNewTab && (
          <SivoDropdownMenuItem icon={IconPlus} onSelect={openNewTab}>
            {t("new_tab")}
          </SivoDropdownMenuItem>
        )}
        {hasNewTab &&
          others.map((menu) => (
            <SivoDropdownMenuItem key={menu.id} onSelect={() => openPanelCollection(menu.id)}>
              <PanelMenuIcon icon={menu.icon} badge={menu.badge} />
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

/** The pinned kinds that this dock knows. Until people choose, all of them are. */
function usePins() {
  // Mapped to kinds in the order of the contributions, which is also the order of the pins until
  // people choose.
  const pinnable = usePinnablePanelContributions().map(({ kind }) => kind)
  // `chosen` is nullish until the first choice. An empty list is a choice too: `??` keeps it, so a
  // dock with everything unpinned stays that way.
  const { pins: chosen, setPins } = useDockPins()
  // Stores the whole list, not just the change. The first change starts from all pinnable kinds:
  // with a, b and c, unpinning b stores a and c. From then on the default no longer applies, so a
  // kind that becomes pinnable later starts unpinned.
  const setPinned = (kind: string, isPinned: boolean): void => {
    // Those of other docks stay as they are.
    const others = (chosen ?? pinnable).filter((other) => other !== kind)
    // The kind was filtered out above, so pinning it twice leaves no duplicate; it moves to the
    // end.
    setPins(isPinned ? [...others, kind] : others)
  }
  // Filtered for reading only. Stored kinds that this dock can't pin stay in the list but never
  // reach the row or the checkboxes.
  return { pins: (chosen ?? pinnable).filter((kind) => pinnable.includes(kind)), setPinned }
}

export interface PanelDockButtonProps {
  readonly label: string
  readonly icon: ReactNode
  readonly badge?: PanelBadge | undefined
  readonly onClick: () => void
}

/** A button of the dock bar. */
export function PanelDockButton({ label, icon, badge, onClick }: PanelDockButtonProps) {
  // The name serves as label and tooltip alike, since the button itself shows just an icon.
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
 * The box is `relative`, so a badge can be placed against the icon's corner instead of the
 * button's. An svg is sized only as a direct child, so an icon wrapped in another element keeps
 * its own size. The badge slot is rendered without a badge too, with an undefined kind.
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
 * Puts the badge into words for those who can't see it: "Tasks" with the status "running" gives
 * "Tasks, running".
 */
function nameOf(label: string, badge: PanelBadge | undefined): string {
  return badge ? `${label}, ${badge.status}` : label
}
