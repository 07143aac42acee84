import { lazy } from "react"
import { SivoDialog, SivoDialogContent } from "../../../base/design-system/index.ts"
import { SectionContent } from "./SectionContent.tsx"
import { closeSettings, useSettingsDialogState } from "./settingsPlace.ts"

/** Most starts of the app never open the settings. */
const Settings = lazy(() => import("./Settings.tsx"))

export function SettingsDialog() {
  const { isOpen } = useSettingsDialogState()
  return (
    <SivoDialog open={isOpen} onOpenChange={(open) => open || closeSettings()}>
      <SivoDialogContent size="lg" aria-describedby={undefined}>
        {/* What the menu needs to know of a section can fail, too. */}
        <SectionContent isShown={isOpen} failureClassName="px-5 py-4.5">
          <Settings />
        </SectionContent>
      </SivoDialogContent>
    </SivoDialog>
  )
}
