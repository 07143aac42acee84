import { IconCode, SivoDropdownMenuItem } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  useMeetingDiagnostics,
  useSaveMeetingDiagnostics
} from "../../../parts/meeting-diagnostics/index.ts"

/** In the menu of those who build the app. Others find it in the settings. */
export function DiagnosticsItem(meeting: { readonly id: string; readonly title: string }) {
  const t = useTranslations("MeetingDiagnostics")
  const isDevBuild = useMeetingDiagnostics()?.isDevBuild
  const save = useSaveMeetingDiagnostics()
  if (!save || !isDevBuild) return null
  return (
    <SivoDropdownMenuItem icon={IconCode} onClick={() => void save(meeting)}>
      {t("save")}
    </SivoDropdownMenuItem>
  )
}
