import { useMemo } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { ModuleSettingsSection, moduleSettingsSections } from "../../../parts/panels/index.ts"
import { terminalRenderer } from "../../../parts/terminals/index.ts"
import { filesRenderer } from "../../../parts/workspace-files/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"
import type { SettingsSection } from "../SettingsSection.ts"

const none: readonly SettingsSection[] = []

/** The tools beside a coding session, where agents work on this computer. */
export function useModuleSections(): readonly SettingsSection[] {
  const locale = useLocale()
  const { desktopApi } = useDesktop()
  const isEnabled = useAppSetting("oskaCodeLocalEnabled").value && desktopApi !== null
  const sections = useMemo(
    () =>
      moduleSettingsSections([filesRenderer, terminalRenderer], locale).map(
        ({ id, title, icon, renderer, settingTitles }): SettingsSection => ({
          id,
          icon,
          label: title,
          isUnseen: false,
          searchItems: [{ id, title, keywords: settingTitles }],
          render: () => (
            <SettingsSearchTarget searchId={id}>
              <ModuleSettingsSection visible renderer={renderer} />
            </SettingsSearchTarget>
          )
        })
      ),
    [locale]
  )
  return isEnabled ? sections : none
}
