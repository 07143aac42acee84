/*
 * Draws the navigation of the dialog: its title, the search it is given, and the items by group. A
 * click only hands the new place to `openSettings`; the highlight follows from the `place` that
 * comes back as a prop, so no selection is kept here. The active item also carries a ref that
 * scrolls it into view whenever the bar changes its size.
 */
import type { ReactNode } from "react"
import { SivoDialogPanel, SivoDialogTitle, SivoSidebar } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SettingsSidebarItem } from "../SettingsSection.ts"
import { isSidebarItemActive } from "./isSidebarItemActive.ts"
import { openSettings, type SettingsPlace } from "./settingsPlace.ts"

export interface SettingsSidebarProps {
  readonly items: readonly SettingsSidebarItem[]
  readonly place: SettingsPlace
  readonly search: ReactNode
  readonly autoFocusActiveTab: boolean
}

/** The pages of the settings dialog, those of a group under its heading. */
export function SettingsSidebar({
  items,
  place,
  search,
  autoFocusActiveTab
}: SettingsSidebarProps) {
  const t = useTranslations("settings")
  // Groups stand in the order in which they first occur, even if their items are not next to each
  // other: items of groups A, B, A give A with two items, then B with one. Items without a group
  // share the key `undefined` and get no heading.
  const groups = Map.groupBy(items, ({ group }) => group)
  return (
    <SivoDialogPanel className="flex flex-col border-default bg-card-subtle px-2 pt-4 pb-2 max-md:border-b md:border-e">
      <SivoDialogTitle className="px-7 pb-3">{t("title")}</SivoDialogTitle>
      <div className="px-0.5 pb-2">{search}</div>
      <nav aria-label={t("title")} className="max-md:flex max-md:overflow-x-auto max-md:p-0.5">
        {[...groups].map(([group, members]) => (
          <div key={group ?? ""} className="not-first:md:pt-4">
            {group !== undefined && (
              <SivoSidebar.GroupLabel className="max-md:hidden">{group}</SivoSidebar.GroupLabel>
            )}
            <SivoSidebar.Menu className="max-md:flex-row">
              {members.map((item) => {
                // Needs all items and not only `members`: if no item of the menu has the asked
                // section, the first one of that menu in the whole list is active.
                const isActive = isSidebarItemActive(item, items, place)
                const { menu, section, icon, label, isUnseen } = item
                return (
                  <SivoSidebar.MenuItem
                    key={`${menu} ${section}`}
                    ref={isActive ? keepInView : null}
                    className="shrink-0"
                  >
                    <SivoSidebar.MenuButton
                      icon={icon}
                      isActive={isActive}
                      autoFocus={isActive && autoFocusActiveTab}
                      detail={isUnseen && <UnseenDot />}
                      onClick={() => openSettings({ menu, section })}
                    >
                      {label}
                    </SivoSidebar.MenuButton>
                  </SivoSidebar.MenuItem>
                )
              })}
            </SivoSidebar.Menu>
          </div>
        ))}
      </nav>
    </SivoDialogPanel>
  )
}

/** In a narrow window the items stand in one line, and most of them beyond its end. */
function keepInView(item: HTMLElement | null): (() => void) | undefined {
  if (!item) return undefined
  // Tells of its first size too, and of the window that gets narrow later.
  const observer = new ResizeObserver(() =>
    item.scrollIntoView({ block: "nearest", inline: "center" })
  )
  // The bar is watched and not the item, since a narrower window changes the bar's width while the
  // item may keep its own. The `!` holds only as long as the items are rendered inside a `nav`.
  observer.observe(item.closest("nav")!)
  // React calls this when the item is no longer active or goes away. `keepInView` is the same
  // function at each render, so the observer isn't rebuilt in between.
  return () => observer.disconnect()
}

function UnseenDot() {
  return (
    <span
      aria-hidden
      data-testid="sidebar-item-unseen-dot"
      className="block size-1.75 rounded-full bg-ribbon"
    />
  )
}
