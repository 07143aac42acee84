import { useMemo } from "react"
import {
  IconGlobe,
  IconMsg,
  SivoButton,
  SivoDocumentIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useDocuments } from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { MessageLink } from "../../../talk/message-parts/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { Section } from "./AgentProfile.tsx"
import { recentEntries } from "./recentEntries.ts"
import { useAgentProfileCopy } from "./useProfileCopy.ts"

const rowStyle =
  "flex h-8 min-w-0 flex-1 items-center gap-2 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover"

/** What a bot has written and read just now. */
export function RecentActivity({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslations("Bots.profile")
  const copy = useAgentProfileCopy()
  const dates = useDatesCopy()
  const { botId, state, openPanel } = useBotPageHost()
  const now = useNow()
  const documents = useDocuments(botId, now, state.documentsChange ?? null)
  const rows = documents.kind === "ready" ? documents.rows : null
  const entries = useMemo(() => {
    const threads = [state.orchestrator, ...state.threads]
    const names = new Map(threads.map(({ id, title }) => [id, title]))
    return recentEntries(rows ?? [], state.sources ?? [], names)
  }, [rows, state])
  if (entries.length === 0) return null
  const open = (target: Parameters<typeof openPanel>[0]) => (): void => {
    openPanel(target)
    onClose()
  }
  return (
    <Section title={copy.recentActivity}>
      {entries.map((entry) => {
        const age = (
          <span className="shrink-0 text-ui-xs text-subtle">{formatAge(entry.at, now, dates)}</span>
        )
        if (entry.kind === "document") {
          const { path, title, fileName } = entry.file
          return (
            <button
              key={path}
              type="button"
              title={fileName}
              onClick={open({ kind: "document", path })}
              className={`${rowStyle} w-full`}
            >
              <SivoDocumentIcon name={fileName} />
              <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
              {age}
            </button>
          )
        }
        const { key, title, domain, href, threadId, threadName } = entry.source
        const words = (
          <>
            <IconGlobe aria-hidden size={16} className="shrink-0 text-muted" />
            <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
            <span className="truncate text-ui-xs text-subtle">{domain}</span>
            {age}
          </>
        )
        const seenIn = threadName === null ? "" : t("seen_in", { thread: threadName })
        return (
          <div key={key} className="flex items-center">
            {href === null ? (
              <button
                type="button"
                onClick={open({ kind: "thread", threadId: threadId! })}
                className={rowStyle}
              >
                {words}
              </button>
            ) : (
              <MessageLink href={href} title={href} className={rowStyle}>
                {words}
              </MessageLink>
            )}
            {threadId !== null && href !== null && (
              <SivoButton
                variant="ghost"
                size="xs"
                mode="icon-only"
                icon={IconMsg}
                aria-label={seenIn}
                title={seenIn}
                onClick={open({ kind: "thread", threadId })}
              />
            )}
          </div>
        )
      })}
    </Section>
  )
}
