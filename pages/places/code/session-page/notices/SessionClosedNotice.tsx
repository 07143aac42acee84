/*
 * Tells why a session can only be read, and offers to restore it if it is archived. One reason,
 * worked out from the read-only state, picks both the text and whether the button shows.
 */
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useSessionChanges } from "../../../../coding/session-lists/index.ts"
import type { SessionReadOnlyState } from "../../../../coding/session-lists/index.ts"

interface SessionClosedNoticeProps {
  readonly session: CodeSession
  readonly readOnly: SessionReadOnlyState
}

/** In the place of the composer of a session that can only be read. What was being written there is kept. */
export function SessionClosedNotice({ session, readOnly }: SessionClosedNoticeProps) {
  const t = useTranslations("Code.session.read_only")
  const changes = useSessionChanges()
  const { isProjectReadOnly, lockedReason } = readOnly
  // The first match wins: a lock goes before a read-only project, and "archived" is what remains.
  // With no lock and `isProjectReadOnly` true the reason is "project", so no restore button shows
  // even if the session is archived as well.
  const reason =
    lockedReason === "store_requires_newer_writer"
      ? "too_new"
      : lockedReason !== null
        ? "locked"
        : isProjectReadOnly
          ? "project"
          : "archived"
  return (
    <p className="flex flex-wrap items-center justify-center gap-x-2 text-center text-ui-sm text-muted">
      {t(reason)}
      {reason === "archived" && (
        <SivoButton variant="secondary" onClick={() => void changes.restore(session)}>
          {t("restore")}
        </SivoButton>
      )}
    </p>
  )
}
