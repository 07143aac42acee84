/*
 * Draws one session as a checkbox with its title and a line of details, and reports a tick by
 * session id. It keeps no state: whether it is ticked comes from the parent, and any checkbox
 * value other than true is reported as not ticked.
 */
import { memo } from "react"
import {
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxLabel
} from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { CustomEmojiText } from "../../../../parts/markdown/index.ts"
import { formatBytes } from "./formatBytes.ts"
import { formatDaysAgo } from "./formatSince.ts"
import type { SessionRow } from "./sessionRows.ts"

export interface SessionChoiceProps {
  readonly row: SessionRow
  /**
   * Handed in and not read from the clock here, so that rows given the same value count their days
   * from the same moment and memo can skip those that did not change.
   */
  readonly nowMs: number
  readonly isChosen: boolean
  readonly isDisabled?: boolean
  /** Always the same function, or a tick draws the whole list again. */
  readonly onChange: (sessionId: string, isChosen: boolean) => void
}

/** A session to tick, with what it holds. */
export const SessionChoice = memo(function SessionChoice({
  row: { session, worktree, totalBytes },
  nowMs,
  isChosen,
  isDisabled = false,
  onChange
}: SessionChoiceProps) {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  // Parts that do not apply are false or undefined and are filtered out before joining, so an
  // active session without a worktree shows just its age and size, with no stray dots.
  const details = [
    session.archived && t("is_archived"),
    worktree?.repoName,
    formatDaysAgo(session.lastActivityAt, nowMs, locale),
    formatBytes(totalBytes, locale)
  ]
  return (
    <SivoCheckboxContainer className="w-auto min-w-0 flex-1">
      <SivoCheckbox
        checked={isChosen}
        disabled={isDisabled}
        onCheckedChange={(checked) => onChange(session.sessionId, checked === true)}
      />
      <SivoCheckboxLabel className="truncate">
        {session.title ? <CustomEmojiText text={session.title} size="compact" /> : t("untitled")}
      </SivoCheckboxLabel>
      <SivoCheckboxDescription className="truncate tabular-nums">
        {details.filter(Boolean).join(" · ")}
      </SivoCheckboxDescription>
    </SivoCheckboxContainer>
  )
})
