/*
 * Draws the top of the list column: the title, a line on what waits, the search field with the
 * owner filter, and a retry notice for each source that failed. It keeps no state: a change of
 * words or owner goes up as a whole new `view`, and the caller passes the result back down.
 */
import {
  LoadFailure,
  PageSearchInput,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { toSummaryOf } from "../model/groups.ts"
import type { InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import { useInboxShellCopy } from "./inboxCopy.ts"
import type { InboxList } from "./readInboxList.ts"
import type { ListView } from "./shownInbox.ts"

export interface InboxListHeadProps extends Pick<InboxList, "problems"> {
  readonly sources: readonly InboxSource[]
  readonly entries: readonly InboxShellEntry[]
  readonly view: ListView
  readonly onViewChange: (view: ListView) => void
  /**
   * Takes the moment alone; the caller has already bound the current time to it.
   */
  readonly formatAgo: (at: number) => string
}

/** How much waits, what to look for, and what is missing. */
export function InboxListHead({
  sources,
  entries,
  problems,
  view,
  onViewChange,
  formatAgo
}: InboxListHeadProps) {
  const copy = useInboxShellCopy()
  // Counted from the entries as given, without applying `view` here. Typing in the search field
  // therefore doesn't alter the number by itself.
  const summary = toSummaryOf(entries, (entry) => entry)
  return (
    <header className="grid gap-3 px-3">
      <div>
        <h1 className="text-title-md">{copy.title}</h1>
        {summary.kind === "waiting" && (
          <p className="text-ui-sm text-muted">
            {copy.summary(summary.count, formatAgo(summary.oldestAt))}
          </p>
        )}
      </div>
      {entries.length > 0 && (
        <div className="flex gap-2">
          <PageSearchInput
            aria-label={copy.search}
            placeholder={copy.search}
            value={view.words}
            onValueChange={(words) => onViewChange({ ...view, words })}
            className="min-w-0 flex-1"
          />
          <OwnerFilter
            sources={sources}
            ownerKey={view.ownerKey}
            onChange={(ownerKey) => onViewChange({ ...view, ownerKey })}
          />
        </div>
      )}
      {problems.map(({ sourceId, text, isRetrying, retry }) => (
        <LoadFailure key={sourceId} text={text} isRetrying={isRetrying} onRetry={retry} />
      ))}
    </header>
  )
}

/** Radix takes no empty value. */
const EVERYBODY = "everybody"

interface OwnerFilterProps {
  readonly sources: readonly InboxSource[]
  /**
   * `null` stands for all owners. It becomes `EVERYBODY` on the way into the select and `null`
   * again on the way out, so the word never reaches the view.
   */
  readonly ownerKey: string | null
  readonly onChange: (ownerKey: string | null) => void
}

/** Only where there are several to choose from. */
function OwnerFilter({ sources, ownerKey, onChange }: OwnerFilterProps) {
  const copy = useInboxShellCopy()
  // Sources that aren't ready add no owners. With one owner from a ready source and another source
  // still loading, the filter stays away until the second brings its own.
  const owners = sources.flatMap(({ state }) => (state.kind === "ready" ? state.owners : []))
  if (owners.length < 2) return null
  return (
    <SivoSelect
      value={ownerKey ?? EVERYBODY}
      onValueChange={(value) => onChange(value === EVERYBODY ? null : value)}
    >
      <SivoSelectTrigger aria-label={copy.owner} className="max-w-32" />
      <SivoSelectContent>
        <SivoSelectItem value={EVERYBODY}>{copy.allOwners}</SivoSelectItem>
        {owners.map(({ key, name }) => (
          <SivoSelectItem key={key} value={key}>
            {name}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}
