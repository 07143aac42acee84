/*
 * Draws the settings for opening at login and for the tray icon, with the release notes button
 * below them. For both settings, useDesktopSwitch reads and writes the value through the desktop
 * API, and DesktopSwitchControl shows the result.
 */
import { SivoSetting } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { DesktopSwitchControl } from "./DesktopSwitchControl.tsx"
import { ReleaseNotesButton } from "./ReleaseNotesButton.tsx"
import { useDesktopSwitch } from "./useDesktopSwitch.ts"

/** How the app lives on the desktop. */
export function GeneralSection() {
  const t = useTranslations("settings.general")
  const { desktopApi } = useDesktop()
  // Without a desktop API both functions are undefined. Then nothing is read, isOn stays null and
  // the row has no switch. The searchId of a row has to match the id in useGeneralSection.
  const openAtLogin = useDesktopSwitch(desktopApi?.getOpenAtLogin, desktopApi?.setOpenAtLogin)
  const trayIcon = useDesktopSwitch(desktopApi?.getShowTrayIcon, desktopApi?.setShowTrayIcon)
  return (
    <SivoSetting>
      <SettingRow
        searchId="general.openAtLogin"
        title={t("openAtLogin.title")}
        description={t("openAtLogin.description")}
      >
        <DesktopSwitchControl {...openAtLogin} />
      </SettingRow>
      <SettingRow
        searchId="general.trayIcon"
        title={t("trayIcon.title")}
        description={t("trayIcon.description")}
      >
        <DesktopSwitchControl {...trayIcon} />
      </SettingRow>
      <ReleaseNotesButton />
    </SivoSetting>
  )
}
