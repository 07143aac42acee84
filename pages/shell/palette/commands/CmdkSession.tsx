/*
 * Narrows the palette's commands to those for the focused session, and lists them in the order in
 * which the shared keybindings declare them.
 */
import { focusedSessionCommands, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { SivoCommandEmpty, SivoCommandList } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { FoundCommands } from "./CommandRows.tsx"
import { usePaletteCommands } from "./usePaletteCommands.ts"

/**
 * Serves both as the set of ids that belong here and as their order.
 */
const order = Object.values(focusedSessionCommands).map(({ id }) => id)

export const isFocusedSessionCommand = ({ id }: Pick<SivoKeybinding, "id">): boolean =>
  order.includes(id)

/** What can be done to the session whose page is open. */
export function CmdkSession({ close }: { readonly close: () => void }) {
  const t = useTranslations("General.command_k")
  const { commands, onSelectCommand } = usePaletteCommands(close)
  // Each command left by the filter has a place in "order", so the comparison never meets -1.
  const own = commands
    .filter(isFocusedSessionCommand)
    .toSorted((left, right) => order.indexOf(left.id) - order.indexOf(right.id))
  return (
    <SivoCommandList>
      <FoundCommands commands={own} actions={[]} onSelectCommand={onSelectCommand} />
      <SivoCommandEmpty>{t("no_command")}</SivoCommandEmpty>
    </SivoCommandList>
  )
}
