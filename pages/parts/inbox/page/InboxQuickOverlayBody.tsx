/*
 * Lists the groups that hold something new and hands the opened entry to the caller instead of
 * showing its card. It reads the sources with a view that filters nothing, keeps the fresh groups,
 * and gives their rows and key order to `InboxRows` and `followRowKeys`. It provides the copy
 * itself, since the pieces below throw without it.
 */
import { useState } from "react"
import { LoadFailure } from "../../../base/design-system/index.ts"
import { useNow } from "../../../base/i18n/index.ts"
import { DefaultEmptyIllustration } from "../list/pieces.tsx"
import type { InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import { isNew } from "../model/placingOf.ts"
import { InboxEmpty } from "./EmptyPane.tsx"
import { followRowKeys } from "./followRowKeys.ts"
import { InboxShellCopyContext, type InboxShellCopy } from "./inboxCopy.ts"
import { InboxRows } from "./InboxRows.tsx"
import { useFormatAgo } from "./InboxShell.tsx"
import { readInboxList } from "./readInboxList.ts"
import type { ListView } from "./shownInbox.ts"

export interface InboxQuickOverlayBodyProps {
  readonly copy: InboxShellCopy
  readonly sources: readonly InboxSource[]
  readonly onOpen: (entry: InboxShellEntry) => void
}

/**
 * One object for all renders, used both to read the list and to draw it: no words and no owner.
 */
const everything: ListView = { words: "", ownerKey: null }

/** What is new, in a list over whatever page is open. Each row leads to its card. */
export function InboxQuickOverlayBody({ copy, sources, onOpen }: InboxQuickOverlayBodyProps) {
  const formatAgo = useFormatAgo()
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const [chosenKey, choose] = useState<string | null>(null)
  const { entries, groups, isLoading, isWhole, problems } = readInboxList(sources, everything, now)
  // A group stays whole as soon as one entry in it is waiting or a notice; snoozed and settled
  // groups drop out.
  const fresh = groups.filter((group) => group.entries.some(({ placing }) => isNew(placing)))
  // In the order the rows are drawn, which the arrow keys follow.
  const keys = fresh.flatMap((group) => group.entries.map(({ key }) => key))
  // The empty message needs `isWhole` besides an empty list, so it isn't shown merely because
  // nothing has been listed so far.
  return (
    <InboxShellCopyContext value={copy}>
      {problems.map(({ sourceId, text, isRetrying, retry }) => (
        <LoadFailure key={sourceId} text={text} isRetrying={isRetrying} onRetry={retry} />
      ))}
      <div onKeyDown={(event) => followRowKeys(event, keys, choose)}>
        <InboxRows
          sources={sources}
          groups={fresh}
          isLoading={isLoading}
          view={everything}
          chosenKey={chosenKey}
          leaving={null}
          whenOf={{ formatAgo, now }}
          onOpen={(key) => onOpen(entries.find((entry) => entry.key === key)!)}
          onGone={() => {}}
        />
      </div>
      {keys.length === 0 && isWhole && (
        <InboxEmpty kind="clear" look={<DefaultEmptyIllustration />} place="list" />
      )}
    </InboxShellCopyContext>
  )
}
