import { useLayoutEffect, useRef, useState, type ReactNode } from "react"
import { isFocusLost, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useFormatter, useNow } from "../../../base/i18n/index.ts"
import { useFocusOnArrival } from "../focus/useFocusOnArrival.ts"
import { DefaultEmptyIllustration } from "../list/pieces.tsx"
import type { CardAction, InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import { ChosenCard, focusCard } from "./ChosenCard.tsx"
import { EmptyPane, InboxEmpty, PaneLoading } from "./EmptyPane.tsx"
import { findRow, followRowKeys } from "./followRowKeys.ts"
import { InboxShellCopyContext, type InboxShellCopy } from "./inboxCopy.ts"
import { CardColumn, InboxFrame, ListColumn } from "./InboxFrame.tsx"
import { InboxListHead } from "./InboxListHead.tsx"
import { InboxRows } from "./InboxRows.tsx"
import { readInboxList } from "./readInboxList.ts"
import { chooseNextKey, landAction, type ListView, type ShownInbox } from "./shownInbox.ts"

const MINUTE_MS = 60_000

export interface InboxShellProps {
  readonly sources: readonly InboxSource[]
  readonly copy: InboxShellCopy
  /** The entry that the page was opened for. */
  readonly openKey?: string | null
  /** A picture for an inbox with nothing in it. */
  readonly look?: ReactNode
}

const defaultLook = <DefaultEmptyIllustration />

/** What waits for the user, whoever asks: a list, and beside it the card of the chosen row. */
export function InboxShell({ sources, copy, openKey = null, look = defaultLook }: InboxShellProps) {
  const formatAgo = useFormatAgo()
  const now = useNow({ updateInterval: MINUTE_MS }).getTime()
  const [view, setView] = useState<ListView>({ words: "", ownerKey: null })
  const [shown, setShown] = useState<ShownInbox>({
    chosenKey: openKey,
    isCardOpen: openKey !== null,
    landedKey: null,
    leaving: null,
    moves: 0
  })
  const list = useRef<HTMLDivElement>(null)
  const card = useRef<HTMLDivElement>(null)
  const { entries, groups, isLoading, problems, isWhole } = readInboxList(sources, view, now)
  const keys = groups.flatMap((group) => group.entries.map(({ key }) => key))

  const chosen = entries.find(({ key }) => key === shown.chosenKey) ?? null
  const firstWaiting = groups[0]?.head.kind === "waiting" ? groups[0].entries[0] : undefined
  if (!chosen && firstWaiting && !isLoading) {
    // Kept, or the next question that comes would take the place of the one that is being read.
    // Nobody has opened its card: in a narrow window the list stands there.
    setShown({ ...shown, chosenKey: firstWaiting.key, isCardOpen: false })
  }

  const followMove = useSivoStableCallback(() => {
    if (shown.moves === 0 || !isFocusLost()) return
    const row = findRow(list.current, shown.chosenKey) ?? list.current
    // In a narrow window the next card stands where the list was.
    if (row?.checkVisibility()) row.focus()
    else focusCard(card.current)
  })
  useLayoutEffect(followMove, [followMove, shown.moves])
  useFocusOnArrival(!isLoading, () => {
    const row = findRow(list.current, shown.chosenKey)
    if (row?.checkVisibility()) row.focus()
  })

  const act = (entry: InboxShellEntry, action: CardAction): void => {
    const group = groups.find((one) => one.entries.some(({ key }) => key === entry.key))
    const nextKey = chooseNextKey(group?.entries.map(({ key }) => key) ?? [], entry.key)
    const landed = { key: entry.key, action, before: keys, view }
    setShown((latest) => landAction(latest, nextKey, landed))
  }
  const openCard = (key: string, isByKey: boolean): void => {
    setShown({ ...shown, chosenKey: key, isCardOpen: true })
    requestAnimationFrame(() => {
      // By the keyboard one goes on to the card, which has keys of its own.
      if (isByKey || !list.current?.checkVisibility()) focusCard(card.current)
    })
  }
  const closeCard = (): void => {
    setShown({ ...shown, isCardOpen: false })
    requestAnimationFrame(() => findRow(list.current, shown.chosenKey)?.focus())
  }

  // A card whose entry has gone must not hide the list.
  const isCardOpen = shown.isCardOpen && (chosen !== null || isLoading)
  const source = sources.find(({ id }) => id === chosen?.sourceId)
  const landed = entries.find(({ key }) => key === shown.landedKey)
  const isFiltered = view.words.trim() !== "" || view.ownerKey !== null
  const emptyKind = isFiltered && entries.length > 0 && keys.length === 0 ? "no_match" : "clear"
  return (
    <InboxShellCopyContext value={copy}>
      <InboxFrame>
        <ListColumn isHidden={isCardOpen}>
          <InboxListHead
            sources={sources}
            entries={entries}
            problems={problems}
            view={view}
            onViewChange={setView}
            formatAgo={(at) => formatAgo(at, now)}
          />
          <div role="status" className="sr-only">
            {landed && copy.landed(landed.title.slice(0, 200))}
          </div>
          {/* It takes the focus when no row is left. */}
          <div
            ref={list}
            tabIndex={-1}
            className="outline-none"
            onKeyDown={(event) =>
              followRowKeys(event, keys, (chosenKey) => setShown({ ...shown, chosenKey }))
            }
          >
            <InboxRows
              sources={sources}
              groups={groups}
              isLoading={isLoading}
              view={view}
              chosenKey={chosen?.key ?? null}
              leaving={shown.leaving}
              whenOf={{ formatAgo, now }}
              onOpen={openCard}
              onGone={() => setShown((latest) => ({ ...latest, leaving: null }))}
            />
          </div>
          {keys.length === 0 && (emptyKind === "no_match" || isWhole) && (
            <div className={chosen ? undefined : "@min-[55rem]/inbox:hidden"}>
              <InboxEmpty kind={emptyKind} look={look} place="list" />
            </div>
          )}
        </ListColumn>
        <CardColumn ref={card} isOpen={isCardOpen}>
          {chosen && source ? (
            <ChosenCard
              key={chosen.key}
              entry={chosen}
              source={source}
              onActed={(action) => act(chosen, action)}
              onBack={closeCard}
            />
          ) : isLoading ? (
            <PaneLoading />
          ) : (
            (emptyKind === "no_match" || isWhole) && (
              <EmptyPane empty={{ kind: emptyKind }} look={look} />
            )
          )}
        </CardColumn>
      </InboxFrame>
    </InboxShellCopyContext>
  )
}

/** In whole minutes, for it is not drawn more often. */
export function useFormatAgo(): (at: number, now: number) => string {
  const format = useFormatter()
  return (at, now) => format.relativeTime(now - at < MINUTE_MS ? now : at, { now, style: "short" })
}
