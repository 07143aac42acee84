/*
 * Lays out an approval's site, named arguments, raw input and reason, leaving out what is absent,
 * and renders the end mark once in every case.
 */
import type { ReactNode } from "react"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { ArgumentList, ToolArguments } from "../../../../talk/asking/index.ts"
import type { Approval } from "../../words/browserSteps.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"
import { SiteRow } from "../browser/SiteRow.tsx"
import type { ApprovalDetails } from "./approvalDetails.ts"

export interface ApprovalDetailsListProps extends Pick<
  ApprovalDetails,
  "site" | "entries" | "raw"
> {
  readonly reason: Approval["reason"]
  /** Stands behind the last word. */
  readonly endMark?: ReactNode
}

/** What a bot wants to do, word by word, and why. */
export function ApprovalDetailsList({
  site,
  entries,
  raw,
  reason,
  endMark
}: ApprovalDetailsListProps) {
  const t = useAskTexts()
  // Settles who carries the mark: raw input takes it if there is any, else the entries do, and
  // without both it falls to the reason or stands alone. A site by itself doesn't count as a
  // detail.
  const hasDetails = entries.length > 0 || raw !== null
  return (
    <>
      {site !== undefined && <SiteRow site={site} />}
      {entries.length > 0 && <ArgumentList entries={entries} endMark={raw === null && endMark} />}
      {raw !== null && <ToolArguments input={raw} endMark={endMark} />}
      {reason ? (
        <p className="wrap-anywhere text-muted">
          {t("card.why", { reason: showHiddenCharacters(reason) })}
          {!hasDetails && endMark}
        </p>
      ) : (
        !hasDetails && endMark
      )}
    </>
  )
}
