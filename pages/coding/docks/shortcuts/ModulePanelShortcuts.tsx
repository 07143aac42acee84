/*
 * Connects key commands with the panels of a page and draws nothing itself. The terminal command
 * toggles, while each command in openCommands is matched by id to a panel whose kind it then
 * opens.
 */
import {
  appCommands,
  OPEN_PANEL_COMMANDS,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { usePanelPresses, type ModulePanelEntry } from "../../../panels/dock/index.ts"

interface ModulePanelShortcutsProps {
  readonly modulePanels: readonly ModulePanelEntry[]
}

const openCommands = [appCommands.openTerminal, ...OPEN_PANEL_COMMANDS]

/** Binds the commands that show panels. One whose panel the page doesn't have does nothing. */
export function ModulePanelShortcuts({ modulePanels }: ModulePanelShortcutsProps) {
  const { toggle } = usePanelPresses()
  useSivoHandleKeybinding({
    keybinding: appCommands.terminal,
    enabled: true,
    handler: toggle
  })
  return openCommands.map((keybinding) => {
    const panel = modulePanels.find(({ openCommandId }) => openCommandId === keybinding.id)
    return (
      <OpenPanelShortcut
        key={keybinding.id}
        keybinding={keybinding}
        kind={panel?.contribution.kind}
      />
    )
  })
}

interface OpenPanelShortcutProps {
  readonly keybinding: SivoKeybinding
  readonly kind: string | undefined
}

/**
 * A component per command gives each binding its own hook call, which a loop in the parent could
 * not do.
 */
function OpenPanelShortcut({ keybinding, kind }: OpenPanelShortcutProps) {
  const { open } = usePanelPresses()
  useSivoHandleKeybinding({
    keybinding,
    enabled: kind !== undefined,
    // The check narrows kind to a string for open; enabled means nothing to the type checker.
    handler: () => {
      if (kind !== undefined) open(kind)
    }
  })
  return null
}
