/*
 * Builds the inside of the settings dialog: a searchable layout with the sidebar, and a place for
 * each section. Sidebar and content use the same test on the same `place`, so the highlighted item
 * and the visible section can't disagree. A section is first rendered when it is shown and stays
 * mounted from then on, so what was typed or scrolled there is still there on the way back.
 */
import { Activity, useState } from "react"
import { SivoTypographyH2 } from "../../../base/design-system/index.ts"
import { SearchableDialogLayout } from "../search/SearchableDialogLayout.tsx"
import { settingsInsetProps } from "../search/searchTargets.ts"
import { useSettingsSections } from "../sections/useSettingsSections.ts"
import type { SettingsDialogSection } from "../SettingsSection.ts"
import { isSidebarItemActive } from "./isSidebarItemActive.ts"
import { SectionContent } from "./SectionContent.tsx"
import { openSettings, useSettingsDialogState } from "./settingsPlace.ts"
import { SettingsSidebar } from "./SettingsSidebar.tsx"

/** What the settings dialog holds. */
export default function Settings() {
  const sections = useSettingsSections()
  const { place } = useSettingsDialogState()
  const items = sections.map(({ sidebarItem }) => sidebarItem)
  return (
    <SearchableDialogLayout
      search={{ sections, onOpen: openSettings }}
      // oxlint-disable-next-line react/no-unstable-nested-components -- a function, not a component
      sidebar={(parts) => <SettingsSidebar {...parts} items={items} place={place} />}
    >
      {sections.map((section) => {
        const { menu, section: name } = section.sidebarItem
        const isShown = isSidebarItemActive(section.sidebarItem, items, place)
        return <SectionPlace key={`${menu} ${name}`} section={section} isShown={isShown} />
      })}
    </SearchableDialogLayout>
  )
}

interface SectionPlaceProps {
  readonly section: SettingsDialogSection
  readonly isShown: boolean
}

/** Keeps a section that was shown as it is, but lets it do nothing while it is hidden. */
function SectionPlace({ section, isShown }: SectionPlaceProps) {
  const [wasShown, setWasShown] = useState(isShown)
  // Setting state while rendering makes React run this component again before it draws anything,
  // so a section opened for the first time leaves no empty frame. The flag never goes back to
  // false.
  if (isShown && !wasShown) setWasShown(true)
  if (!wasShown) return null
  // A section without a name of its own goes by that of its menu.
  const { menu, section: name = menu } = section.sidebarItem
  return (
    <Activity mode={isShown ? "visible" : "hidden"}>
      <section
        {...settingsInsetProps(name, isShown)}
        className="h-full overflow-y-auto overscroll-contain px-7 pt-4 pb-6 [scrollbar-gutter:stable]"
      >
        <SivoTypographyH2 className="pe-8 pb-2 leading-7">{section.title}</SivoTypographyH2>
        <SectionContent isShown={isShown}>{section.content()}</SectionContent>
      </section>
    </Activity>
  )
}
