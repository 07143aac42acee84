/*
 * Draws a list of the documents a bot has written and the sources it has read, in the order that
 * `recentEntries` gives. Choosing a document or a thread opens it in the page's panel and closes
 * the profile. Without entries the section is left out, title included.
 */
import { useMemo } from "react"
import { SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useDocuments } from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { ProfileSection, RowGlyph } from "./ProfileSection.tsx"
import { recentEntries, recentTitleOf } from "./recentEntries.ts"
import { itemStyle, SourceItem } from "./SourceItem.tsx"
import { useSourceRowsContext } from "./sources.ts"
import { useAgentProfileCopy } from "./useProfileCopy.ts"

/** What a bot has written and read just now. */
export function ProfileRecentActivity({ onClose }: { readonly onClose: () => void }) {
  const copy = useAgentProfileCopy()
  const dates = useDatesCopy()
  const { botId, state, openPanel } = useBotPageHost()
  const now = useNow()
  const documents = useDocuments(botId, now, state.documentsChange ?? null)
  // Until the documents are ready this is null, and the sources are listed alone. The empty array
  // is made inside the memo, because a new one made here on each render would defeat it.
  const rows = documents.kind === "ready" ? documents.rows : null
  const context = useSourceRowsContext(state)
  const entries = useMemo(
    () => recentEntries(rows ?? [], state.sources ?? [], context),
    [rows, state.sources, context]
  )
  if (entries.length === 0) return null
  const open = (target: Parameters<typeof openPanel>[0]): void => {
    // The popover lies over the page, so it is closed once the panel has been told what to show.
    openPanel(target)
    onClose()
  }
  return (
    <ProfileSection title={copy.recentActivity}>
      {entries.map((entry) => {
        if (entry.kind === "document") {
          // The visible title is computed with the whole list at hand, while the hover title
          // always gives the file name.
          const { path, fileName } = entry.file
          return (
            <button
              key={path}
              type="button"
              title={fileName}
              onClick={() => open({ kind: "document", path })}
              className={`${itemStyle} w-full`}
            >
              <RowGlyph>
                <SivoDocumentIcon name={fileName} />
              </RowGlyph>
              <bdi className="min-w-0 flex-1 truncate">{recentTitleOf(entry.file, entries)}</bdi>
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
    </ProfileSection>
  )
}
