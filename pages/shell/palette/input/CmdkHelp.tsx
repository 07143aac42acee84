import { paletteCommands, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import {
  SivoCommandGroup,
  SivoCommandItem,
  SivoDropdownMenuShortcut
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { CMDK_SCOPE_PREFIXES, parseHomeInput, type CmdkScope } from "./parseHomeInput.ts"

export interface CmdkHelpProps {
  readonly scopes: readonly CmdkScope[]
  /** What was typed. It is searched for in what gets chosen. */
  readonly search: string
  readonly onSelect: (scope: CmdkScope, search: string) => void
}

/** What can be searched alone, and the character that begins such a search. */
export function CmdkHelp({ scopes, search, onSelect }: CmdkHelpProps) {
  const t = useTranslations("General.command_k")
  const typed = parseHomeInput(search)
  // Whoever tries one of the characters here means it.
  const isTyped = typed.type === "scope" && scopes.includes(typed.scope)
  const shown = isTyped ? [typed.scope] : scopes
  return (
    <SivoCommandGroup heading={t("help")}>
      {shown.map((scope) => (
        <SivoCommandItem
          key={scope}
          value={scope}
          onSelect={() => onSelect(scope, isTyped ? typed.search : search)}
        >
          <span data-slot="gutter" dir="ltr" className="w-4 text-center text-muted">
            {CMDK_SCOPE_PREFIXES[scope]}
          </span>
          {t(`search_in.${scope}`)}
          <ScopeKeys scope={scope} />
        </SivoCommandItem>
      ))}
    </SivoCommandGroup>
  )
}

const commands: Readonly<Partial<Record<CmdkScope, SivoKeybinding>>> = {
  commands: paletteCommands.searchCommands,
  sessions: paletteCommands.searchSessions
}

function ScopeKeys({ scope }: { readonly scope: CmdkScope }) {
  const command = commands[scope]
  return command && <CommandKeys command={command} />
}

function CommandKeys({ command }: { readonly command: SivoKeybinding }) {
  const { primary } = useSivoKeybindingLabel(command)
  return primary !== null && <SivoDropdownMenuShortcut>{primary}</SivoDropdownMenuShortcut>
}
