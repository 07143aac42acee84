import { SivoCommandGroup, SivoCommandItem } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CMDK_SCOPE_PREFIXES, type CmdkScope } from "./parseHomeInput.ts"

export interface CmdkHelpProps {
  readonly scopes: readonly CmdkScope[]
  readonly onSelect: (scope: CmdkScope) => void
}

/** What can be searched alone, and the character that begins such a search. */
export function CmdkHelp({ scopes, onSelect }: CmdkHelpProps) {
  const t = useTranslations("General.command_k")
  return (
    <SivoCommandGroup heading={t("help")}>
      {scopes.map((scope) => (
        <SivoCommandItem key={scope} value={scope} onSelect={() => onSelect(scope)}>
          <span data-slot="gutter" className="w-4 text-center text-muted">
            {CMDK_SCOPE_PREFIXES[scope]}
          </span>
          {t(`search_in.${scope}`)}
        </SivoCommandItem>
      ))}
    </SivoCommandGroup>
  )
}
