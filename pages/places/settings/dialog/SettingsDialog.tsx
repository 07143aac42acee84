import { lazy, Suspense } from "react"
import {
  SivoDialog,
  SivoDialogContent,
  SivoLoaderCentered
} from "../../../base/design-system/index.ts"
import { closeSettings, useSettingsDialogState } from "./settingsPlace.ts"

/** Most starts of the app never open the settings. */
const Settings = lazy(() => import("./Settings.tsx"))

export function SettingsDialog() {
  const { isOpen } = useSettingsDialogState()
  return (
    <SivoDialog open={isOpen} onOpenChange={(open) => open || closeSettings()}>
      <SivoDialogContent size="lg" aria-describedby={undefined}>
        <Suspense fallback={<SivoLoaderCentered />}>
          <Settings />
        </Suspense>
      </SivoDialogContent>
    </SivoDialog>
  )
}
