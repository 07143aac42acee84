/*
 * Lists the documents and sources that `recentEntries` merges for a bot, using the thread names
 * found in its state. Documents and threads open in the page's panel, after which `onClose` is
 * called. When there is nothing to list, no section is drawn.
 */
import { useMemo } from "react"
import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useDocuments } from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { Section } from "./AgentProfile.tsx"
import { recentEntries } from "./recentEntries.ts"
import { itemStyle, SourceItem } from "./SourceItem.tsx"
import { threadNamesOf } from "./sources.ts"
import { useAgentProfileCopy } from "./useProfileCopy.ts"

/** What a bot has written and read just now. */
export function RecentActivity({ onClose }: { readonly onClose: () => void }) {
  const copy = useAgentProfileCopy()
  const dates = useDatesCopy()
  const { botId, state, openPanel } = useBotPageHost()
  const now = useNow()
  const documents = useDocuments(botId, now, state.documentsChange ?? null)
  const rows = documents.kind === "ready" ? documents.rows : null
  // Thread names are derived within the memo, so it depends on the whole `state` and runs again
  // whenever that object is replaced. Documents that are not ready count as none, and the sources
  // still show.
  const entries = useMemo(
    () => recentEntries(rows ?? [], state.sources ?? [], threadNamesOf(state)),
    [rows, state]
  )
  if (entries.length === 0) return null
  // The argument type is taken from `openPanel` itself, so the targets built below are checked
  // against what the host accepts.
  const open = (target: Parameters<typeof openPanel>[0]): void => {
    openPanel(target)
    onClose()
  }
  return (
    <Section title={copy.recentActivity}>
      {entries.map((entry) => {
        if (entry.kind === "document") {
          // Rows are keyed by path rather than title, as two files may share a title.
          const { path, title, fileName } = entry.file
          return (
            <button
              key={path}
              type="button"
              title={fileName}
              onClick={() => open({ kind: "document", path })}
              className={`${itemStyle} w-full`}
            >
              <SivoDocumentIcon name={fileName} />
              <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
              <span className="shrink-0 text-ui-xs text-subtle">
                {formatAge(entry.at, now, dates)}
              </span>
            </button>
          )
        }
        const { source } = entry
        return (
          <SourceItem
            key={source.key}
            source={source}
            onOpenThread={(threadId) => open({ kind: "thread", threadId })}
          />
        )
      })}
    </Section>
  )
}
