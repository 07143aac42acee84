/*
 * Draws a note that names the computer and folder of a thread, its latest detail and, where there
 * is one, a link to the desktop app. All but the thread and the link comes from the state of the
 * page's host.
 */
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { subAgentRowOf, useNow } from "../../../../bots/faces/index.ts"
import { useBotPageHost } from "../BotPageHost.ts"
import { CenteredNote } from "../CenteredNote.tsx"
import { DesktopLink } from "./DesktopLink.tsx"

interface LocalThreadSummaryProps {
  readonly thread: BotThread
  readonly desktopHref: string | null
}

/** Where a thread works, and how it is doing, for a page that can't show its session. */
export function LocalThreadSummary({ thread, desktopHref }: LocalThreadSummaryProps) {
  const t = useTranslations("Bots")
  const { state } = useBotPageHost()
  const now = useNow()
  const { clientId, folder } = thread
  // A client that the state does not list has no machine, and the text then says only that it
  // works elsewhere.
  const machine = state.clients.find((client) => client.clientId === clientId)?.machine
  // The thread may have no row, and then the note says nothing of its progress.
  const row = subAgentRowOf(state, now).find(({ id }) => id === thread.id)
  return (
    <CenteredNote
      testId="oska-local-thread"
      text={machine === undefined ? t("page.works_elsewhere") : t("page.works_on", { machine })}
      detail={folder ?? null}
    >
      {row && (
        <p dir="auto" className="max-h-60 overflow-y-auto wrap-anywhere text-muted">
          {row.detail ?? t("thread.handoff.worker", { status: row.status.kind })}
        </p>
      )}
      {desktopHref !== null && <DesktopLink href={desktopHref} />}
    </CenteredNote>
  )
}
