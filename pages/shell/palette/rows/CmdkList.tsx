import type { ReactNode } from "react"
import { SivoCommandEmpty, SivoCommandList } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface CmdkListProps {
  readonly search: string
  readonly children: ReactNode
}

/** The rows of a page, and what stands there without any. */
export function CmdkList({ search, children }: CmdkListProps) {
  const t = useTranslations("General.command_k")
  const isEmpty = search.trim() === ""
  return (
    <SivoCommandList
      // Filtering moves rows. A list without a search begins in its own order.
      key={String(isEmpty)}
      // Nobody knows yet that there is nothing.
      className="has-[[data-searching]]:[&_[cmdk-empty]]:hidden"
    >
      {children}
      <SivoCommandEmpty>
        {isEmpty ? t("no_sessions") : t("nothing_found", { search: search.trim() })}
      </SivoCommandEmpty>
    </SivoCommandList>
  )
}
