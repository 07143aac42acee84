import { useEffect } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { onNewChatStarted } from "../../../parts/chat-lists/index.ts"
import { useAccountReturn, useAppSetting } from "../../../service/account/index.ts"
import { ProfileSidebarMenu } from "../SettingsSection.ts"
import { closeSettings, openSettings } from "./settingsPlace.ts"

/** The window is drawn before there can be a dialog in it. */
const SettingsDialog = createLateComponent(
  async () => (await import("./SettingsDialog.tsx")).SettingsDialog
)

const LowDiskWarning = createLateComponent(
  async () => (await import("../local-coding/storage/LowDiskWarning.tsx")).LowDiskWarning
)

/** The settings. Stands once in the app; `openSettings` shows it from anywhere. */
export function WendleProfileDialog() {
  useSivoHandleKeybinding({
    keybinding: appCommands.openSettings,
    enabled: true,
    handler: () => openSettings()
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.keyboardShortcuts,
    enabled: true,
    handler: () => openSettings({ menu: ProfileSidebarMenu.Application, section: "shortcuts" })
  })
  // Its keys work here, too, and the chat would begin behind the dialog.
  useEffect(() => onNewChatStarted(closeSettings), [])
  useAccountReturn((page) => openSettings({ menu: page }))
  const codesHere = useAppSetting("oskaCodeLocalEnabled").value
  const { desktopApi } = useDesktop()
  return (
    <>
      <SettingsDialog />
      {desktopApi && codesHere && <LowDiskWarning />}
    </>
  )
}
