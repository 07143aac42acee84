/*
 * Turns module renderers into settings sections, one for each entry that moduleSettingsSections
 * returns. Which renderers go in depends on the desktop API and on the setting for local coding.
 * The browser's section also carries the open-links setting, once as a node handed to its form and
 * once as a search item of its own.
 */
import { useMemo, type ReactNode } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { browserRenderer } from "../../../panels/browser/index.ts"
import {
  ModuleSettingsSection,
  moduleSettingsSections,
  useModuleTranslator,
  type ModuleRenderer
} from "../../../panels/dock/index.ts"
import { terminalRenderer } from "../../../panels/terminals/index.ts"
import { filesRenderer } from "../../../panels/workspace-files/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import { splitKeywords } from "../sections/splitKeywords.ts"
import type { SettingsSection } from "../SettingsSection.ts"
import { OpenLinksSetting, openLinksSearchId } from "./OpenLinksSetting.tsx"

const none: readonly ModuleRenderer[] = []
/** They work in a session's folder. */
const codingModules = [filesRenderer, terminalRenderer]
/**
 * Keyed by module id, then by field. A module without an entry gets an empty record when its
 * section renders.
 */
const afterField: Readonly<Record<string, Readonly<Record<string, ReactNode>>>> = {
  [browserRenderer.module.id]: { searchEngine: <OpenLinksSetting /> }
}

/** The browser, and the tools beside a coding session where agents work on this computer. */
export function useModuleSections(): readonly SettingsSection[] {
  const translatorOf = useModuleTranslator()
  const t = useTranslations("settings.openLinks")
  const { desktopApi } = useDesktop()
  const isDesktop = desktopApi !== null
  const isCodingHere = useAppSetting("oskaCodeLocalEnabled").value
  return useMemo(() => {
    // Off the desktop this is empty, whatever the coding setting says. On it the browser comes
    // first: [browser] without local coding, [browser, files, terminal] with it.
    const renderers = isDesktop ? [browserRenderer, ...(isCodingHere ? codingModules : none)] : none
    // Its id is that of the row in OpenLinksSetting, so this item points at the field and not at
    // the browser's section as a whole.
    const openLinks = {
      id: openLinksSearchId,
      title: t("title"),
      keywords: splitKeywords(t("keywords"))
    }
    return moduleSettingsSections(renderers, translatorOf).map(
      ({ id, title, icon, renderer, keywords }): SettingsSection => ({
        id,
        icon,
        label: title,
        isUnseen: false,
        searchItems: [
          { id, title, keywords },
          ...(renderer === browserRenderer ? [openLinks] : [])
        ],
        // The search target has the section's own id, the same as the first search item above.
        render: () => (
          <SettingsSearchTarget searchId={id}>
            <ModuleSettingsSection
              visible
              renderer={renderer}
              afterField={afterField[renderer.module.id] ?? {}}
            />
          </SettingsSearchTarget>
        )
      })
    )
  }, [isDesktop, isCodingHere, translatorOf, t])
}
