/*
 * Draws the settings in a dialog whose open state lives outside the component, in `settingsPlace`.
 * Two keybindings and the return from an account page lead to the same `openSettings`, and closing
 * the dialog goes through `closeSettings`.
 */
import { lazy, Suspense } from "react"
import { appCommands } from "#shared/keybindings/index.ts"
import { useAccountReturn } from "../../account/index.ts"
import { SivoDialog, SivoDialogContent, SivoLoaderCentered } from "../../design-system/index.ts"
import { useSivoHandleKeybinding } from "../../keybindings/index.ts"
import { ProfileSidebarMenu } from "../SettingsSection.ts"
import { closeSettings, openSettings, useSettingsDialogState } from "./settingsPlace.ts"

/** Most starts of the app never open the settings. */
const Settings = lazy(() => import("./Settings.tsx"))

/** The settings. Stands once in the app; `openSettings` shows it from anywhere. */
export function WendleProfileDialog() {
  const { isOpen } = useSettingsDialogState()
  useSivoHandleKeybinding({
    keybinding: appCommands.openSettings,
    enabled: true,
    // Called without arguments, so nothing the handler may be given is taken for the options of
    // `openSettings`.
    handler: () => openSettings()
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.keyboardShortcuts,
    enabled: true,
    handler: () => openSettings({ menu: ProfileSidebarMenu.Application, section: "shortcuts" })
  })
  useAccountReturn((page) => openSettings({ menu: page }))
  // `onOpenChange` acts only on closing: a call with `true` changes nothing, since opening belongs
  // to `openSettings`.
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
