import {
  composeSivoKeybindings,
  globalCommands,
  SHARED_COMMANDS,
  toSivoPlatform,
  type SivoKeybindingCatalogue,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"

/** The commands, and the system on which the desktop app has them. */
export interface DesktopCommands {
  readonly commands: SivoKeybindingCatalogue
  readonly platform: SivoPlatform
}

/** All commands that can have keys in the desktop app. */
export const desktopCommands = composeSivoKeybindings([
  ...SHARED_COMMANDS,
  ...Object.values(globalCommands)
]).keybindings

/** Those of this machine. */
export const hostCommands: DesktopCommands = {
  commands: desktopCommands,
  platform: toSivoPlatform(process.platform)
}
