/*
 * Shows one switch for the tray icon, read from the desktop once the section stands and written
 * back on each change.
 */
import { useEffect, useState } from "react"
import { SivoSetting, SivoSwitch } from "../../design-system/index.ts"
import { useDesktop } from "../../desktop-api/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"

/** How the app lives on the desktop. */
export function GeneralSection() {
  const t = useTranslations("settings.general")
  const { desktopApi } = useDesktop()
  // `null` means not known: while reading, after a failed read or without a desktop API. The
  // switch is then off and disabled.
  const [isTrayIconShown, setIsTrayIconShown] = useState<boolean | null>(null)
  useEffect(() => {
    // An answer that comes after unmounting, or after `desktopApi` has changed, must not set the
    // state any more.
    let isCurrent = true
    const take = (isShown: boolean | null) => {
      if (isCurrent) setIsTrayIconShown(isShown)
    }
    desktopApi?.getShowTrayIcon().then(take, () => take(null))
    return () => {
      isCurrent = false
    }
  }, [desktopApi])
  return (
    <SivoSetting>
      <SettingRow
        searchId="general.trayIcon"
        title={t("trayIcon.title")}
        description={t("trayIcon.description")}
      >
        <SivoSwitch
          checked={isTrayIconShown ?? false}
          disabled={isTrayIconShown === null}
          onCheckedChange={(isShown) => {
            setIsTrayIconShown(isShown)
            void desktopApi?.setShowTrayIcon(isShown)
          }}
        />
      </SettingRow>
    </SivoSetting>
  )
}
