/**
 * The sections of the catalogue that the main process and small pages need. Their texts stand in
 * `shared/`, where both may look.
 */
export const desktopSections: readonly string[] = [
  "menu",
  "findBar",
  "tray",
  "notifications",
  "autoUpdater",
  "minimumVersion",
  "updateOrSignIn",
  "newerThanServer",
  "shortcuts",
  "alert",
  "about",
  "dictation",
  "recorder",
  "code",
  "sessionRecovery",
  "moveToApplications",
  "windowRecovery",
  "windowHang",
  "desktopAuth",
  "settings",
  "permissionErrors",
  "offlineBanner",
  "ExternalProtocol",
  "ComputerAccess",
  "Keybindings",
  "surfacePicker",
  "Ui"
]
