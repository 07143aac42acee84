import { createContext, useContext, useMemo } from "react"
import {
  appCommands,
  paletteBoundary,
  SHARED_COMMANDS,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeyCombosReader, useSivoRunKeybinding } from "../../../base/keybindings/index.ts"
import { shortcutKeyword } from "../rows/shortcutKeywords.ts"
import { useCmdkActiveSurface } from "../useCmdkActiveSurface.ts"

/** A command as the palette lists it. */
export interface PaletteCommand extends SivoKeybinding {
  /** In the user's language. */
  readonly name: string
  /** For the filter: the command is found by its keys, too. */
  readonly keywords: readonly string[]
}

/** The commands that the palette lists, of those that can run. They stand in the catalogue's order. */
export function selectPaletteCommands(
  active: readonly SivoKeybinding[]
): readonly SivoKeybinding[] {
  const ids = new Set(active.map(({ id }) => id))
  return SHARED_COMMANDS.filter(
    ({ id, boundary, hiddenFromPalette }) =>
      ids.has(id) && !hiddenFromPalette && boundary?.id !== paletteBoundary.id
  )
}

export interface PaletteCommands {
  readonly commands: readonly PaletteCommand[]
  readonly onSelectCommand: (command: SivoKeybinding) => void
}

/** The commands that could run where the focus was when the palette opened. */
export const ActiveCommandsContext = createContext<readonly SivoKeybinding[]>([])

/** `close` gives the focus back, too, so that the command runs where it was. */
export function usePaletteCommands(close: () => void): PaletteCommands {
  const active = useContext(ActiveCommandsContext)
  const t = useTranslations()
  const readCombos = useSivoKeyCombosReader()
  const isCode = useCmdkActiveSurface(PRODUCT_TYPES.WORK) === "code"
  const run = useSivoRunKeybinding("palette")
  const commands = useMemo(
    () =>
      selectPaletteCommands(active).map((command) => {
        const { bindings, platform } = readCombos(command)
        return Object.assign({}, command, {
          // There it begins a session.
          name:
            isCode && command.id === appCommands.newChat.id
              ? t("Code.left_panel.new_session")
              : t(`Keybindings.${command.label}` as "Keybindings.new_chat"),
          keywords: bindings.map((binding) => shortcutKeyword({ platform, binding }))
        })
      }),
    [active, isCode, readCombos, t]
  )
  return {
    commands,
    onSelectCommand(command) {
      close()
      if (!run(command.id)) toast.info(t("General.command_k.not_possible"))
    }
  }
}
