import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  SivoCommandGroup,
  SivoCommandItem,
  SivoDropdownMenuShortcut
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import type { Scope, ScopeName } from "../sources.ts"
import { parseHomeInput } from "./parseHomeInput.ts"

export interface CmdkHelpProps {
  readonly scopes: readonly Scope[]
  /** What was typed. It is searched for in what gets chosen. */
  readonly search: string
  readonly onSelect: (scope: ScopeName, search: string) => void
}

/** What can be searched alone, and the character that begins such a search. */
export function CmdkHelp({ scopes, search, onSelect }: CmdkHelpProps) {
  const t = useTranslations("General.command_k")
  const typed = parseHomeInput(search, scopes)
  // Whoever tries one of the characters here means it.
  const shown = typed.type === "scope" ? [typed.scope] : scopes
  return (
    <SivoCommandGroup heading={t("help")}>
      {shown.map(({ name, prefix, command }) => (
        <SivoCommandItem
          key={name}
          value={name}
          onSelect={() => onSelect(name, typed.type === "scope" ? typed.search : search)}
        >
          <span data-slot="gutter" dir="ltr" className="w-4 text-center text-muted">
            {prefix}
          </span>
          {t(`search_in.${name}`)}
          {command && <CommandKeys command={command} />}
        </SivoCommandItem>
      ))}
    </SivoCommandGroup>
  )
}

function CommandKeys({ command }: { readonly command: SivoKeybinding }) {
  const { primary } = useSivoKeybindingLabel(command)
  return primary !== null && <SivoDropdownMenuShortcut>{primary}</SivoDropdownMenuShortcut>
}
