/*
 * Offers a menu with one entry for each side of a message and hands the chosen scope to the
 * caller, which does the summarizing.
 */
import {
  IconDots,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SummaryScope } from "../../session/index.ts"

/**
 * Sets the order in the menu. Each scope is also the key of its label, so a new one needs a text
 * under `summarize`.
 */
const scopes: readonly SummaryScope[] = ["up_to_here", "from_here"]

/** Shortens the conversation on one side of a message. */
export function SummarizeMenu({ onSelect }: { readonly onSelect: (scope: SummaryScope) => void }) {
  const t = useTranslations("Code.session.thread.summarize")
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost-muted" mode="icon-only" icon={IconDots} aria-label={t("menu")} />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="start">
        {scopes.map((scope) => (
          <SivoDropdownMenuItem key={scope} onSelect={() => onSelect(scope)}>
            {t(scope)}
          </SivoDropdownMenuItem>
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
