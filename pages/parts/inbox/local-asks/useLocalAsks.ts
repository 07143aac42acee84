/*
 * Joins the asks that wait, the pages of settled ones and the answers given on this page into one
 * inbox source. What `askWrites` holds for a key turns an open entry into a settled one, or puts a
 * refusal on its line. Once the history has the same key, its version takes over.
 * `useReadHistoryAfter` has the history read anew when the waiting list changes, and the drawing
 * is left to the caller's `views`.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import { useEffect, useMemo, useRef, type ReactNode } from "react"
import type { CallbackAnswer, PendingAsk } from "#shared/service/code/callbacks.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import {
  codeTrpcKeys,
  useCodeTRPC,
  useCodeTRPCClient
} from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { FaceLook, InboxShellEntry, InboxSource } from "../model/InboxEntry.ts"
import { placingOf } from "../model/placingOf.ts"
import { answerLocalAsk, askWrites, type AskWrite } from "./askWrites.ts"
import { toSettledLocalAsk, type LocalAsk, type SettledLocalAsk } from "./localAsk.ts"
import { useLocalAskWords } from "./localAskWords.tsx"
import {
  chosenAnswerOf,
  LOCAL_ASKS_OWNER_KEY,
  LOCAL_ASKS_SOURCE_ID,
  outcomeOf,
  toLocalEntry,
  toSettledLocalEntry
} from "./localEntries.ts"
import { readLocalAsks, usePendingAsksList } from "./pendingAsks.ts"
import { RefusedAnswer } from "./RefusedAnswer.ts"

export interface LocalAskCardProps {
  readonly local: LocalAsk
  readonly asked: string
  /** Why the last answer did not count. */
  readonly refusal: string | null
  /** Where the card stands, for telemetry. */
  readonly placement: string
  /** Settles when the agent has got it, and fails when it has not. */
  readonly onAnswer: (result: CallbackAnswer) => Promise<void>
}

export interface SettledAskRecordProps {
  /**
   * Narrow enough for an open ask to fit: `renderRecord` passes one that was answered here and is
   * not in the history yet.
   */
  readonly settled: Pick<SettledLocalAsk, "key" | "kind" | "callback">
  readonly outcome: string
  /**
   * When the ask was closed according to the history, or else when the answer was written here.
   */
  readonly at: number
}

/** How the page that lists the asks draws them. */
export interface LocalAskViews {
  readonly renderFace: (look: FaceLook) => ReactNode
  readonly renderCard: (props: LocalAskCardProps) => ReactNode
  readonly renderRecord: (props: SettledAskRecordProps) => ReactNode
}

export interface LocalAsksOptions {
  readonly formatAgo: (at: number, now: number) => string
  readonly now: number
  readonly readsOnMount: boolean
  /** Also what was answered, page by page. */
  readonly includeSettled: boolean
  readonly placement: string
  /** Keep the same one. */
  readonly views: LocalAskViews
}

export interface ListedLocalAsks {
  /**
   * Its entries also hold asks answered here and, if wanted, the history; `listed` leaves both
   * out.
   */
  readonly source: InboxSource
  /** Those that wait. */
  readonly listed: readonly LocalAsk[]
  /** Why some may be missing. */
  readonly listGap: string | null
}

/** What agents on this machine ask, as a source of an inbox. */
export function useLocalAsks({
  formatAgo,
  now,
  readsOnMount,
  includeSettled,
  placement,
  views
}: LocalAsksOptions): ListedLocalAsks {
  const t = useTranslations("Code.inbox.local")
  const words = useLocalAskWords()
  const client = useCodeTRPCClient()
  const { push } = useAppNavigationActions()
  const writes = usePageStore(askWrites)
  const list = usePendingAsksList({ readsOnMount })
  const history = useAskHistory(includeSettled, readsOnMount)

  const asks = list.data?.asks
  useReadHistoryAfter(asks)
  const pages = history.data?.pages
  // By key, so an ask that turns up on two pages is listed once, with what the later page says.
  // Those that `toSettledLocalAsk` cannot turn into an entry drop out.
  const settled = useMemo(
    () =>
      new Map(
        (pages ?? []).flatMap((page) =>
          page.asks.flatMap((ask) => {
            const one = toSettledLocalAsk(ask)
            return one ? [[one.key, one] as const] : []
          })
        )
      ),
    [pages]
  )
  // A list that was read before the answer must not ask once more.
  const open = useMemo(
    () => readLocalAsks(asks ?? []).filter(({ key }) => !settled.has(key)),
    [asks, settled]
  )
  // Narrower than `open`, which keeps asks answered here so that they can still be shown as
  // settled.
  const listed = useMemo(
    () => open.filter(({ key }) => !writes.get(key)?.isAnswered),
    [open, writes]
  )
  const entries = useMemo(() => {
    const toEntry = (local: LocalAsk) => {
      // There are three cases: no write leaves the ask open, an answered one settles it at
      // `write.at`, and a refused one leaves it open with the refusal as its line.
      const write = writes.get(local.key)
      const placing = placingOf(
        write?.isAnswered
          ? { kind: local.kind, status: "answered", settledAt: write.at }
          : { kind: local.kind, status: "open" },
        local.ask.openedAt
      )
      const entry = toLocalEntry(local, placing, words, write?.isAnswered ? write.chosen : null)
      const refusal = getRefusal(write, t)
      // The refusal replaces the whole line, owner and folder included, while the search text
      // stays as it was.
      return withOpenLabel(refusal ? { ...entry, line: [{ strong: refusal }] } : entry, local, t)
    }
    return [
      ...open.map(toEntry),
      ...Array.from(settled.values(), (one) =>
        withOpenLabel(toSettledLocalEntry(one, words), one, t)
      )
    ]
  }, [open, settled, t, words, writes])

  // Looks in `open` and not in `listed`, or an ask answered a moment ago would have neither a
  // record nor a way to its session.
  const findOpen = (key: string) => open.find((local) => local.key === key)
  const answer = async (local: LocalAsk, result: CallbackAnswer): Promise<void> => {
    // `chosenAnswerOf` reads the answer out of a submitted callback, so one is put together before
    // anything is sent. That way the words for the choice can go along with the write.
    const submitted = { ...local.callback, result: { status: "submitted", value: result } } as const
    const chosen = chosenAnswerOf({ kind: local.kind, callback: submitted }, words)
    const write = await answerLocalAsk(client, local, { result, chosen })
    const refusal = getRefusal(write, t)
    // Each try for one ask uses the same id, so a success can take away the toast of an earlier
    // failure.
    const toastId = `inbox ${local.key}`
    if (refusal === null) {
      toast.dismiss(toastId)
      return
    }
    // By then the next card has the user's attention, or another page.
    toast.error(refusal, { id: toastId })
    // The card learns of the failure by this rejection, so it must follow the toast. `getRefusal`
    // gives a text only for a write that is not answered; the check here merely narrows the type.
    throw new RefusedAnswer(refusal, write && !write.isAnswered ? write.reason : null)
  }
  const renderCard: InboxSource["renderCard"] = (entry, onActed) => {
    const local = findOpen(entry.key)
    if (!local) return null
    return views.renderCard({
      local,
      asked: formatAgo(local.ask.openedAt, now),
      refusal: getRefusal(writes.get(local.key), t),
      placement,
      // `onActed` runs before the answer is sent, as the card may go at once. If the answer fails,
      // the ask is open still and its card can be drawn again with the refusal.
      onAnswer(result) {
        onActed("answered")
        return answer(local, result)
      }
    })
  }
  // The history comes first, since it knows the real outcome and closing time. Until it has the
  // ask, the write made here serves; an ask with neither has no record and gives null.
  const renderRecord: InboxSource["renderRecord"] = (entry) => {
    const known = settled.get(entry.key)
    if (known) {
      const { closedAt } = known.ask
      return views.renderRecord({ settled: known, outcome: outcomeOf(known, words), at: closedAt })
    }
    const local = findOpen(entry.key)
    const write = writes.get(entry.key)
    if (!local || !write?.isAnswered) return null
    const outcome = write.chosen ?? words.answered
    return views.renderRecord({ settled: local, outcome, at: write.at })
  }
  const openSession: InboxSource["open"] = ({ key }) => {
    const { projectId, sessionId } = (findOpen(key) ?? settled.get(key))?.ask ?? {}
    // An unknown key gives an empty object, so both ids are undefined and nothing happens. The
    // route needs both.
    if (projectId && sessionId) push(codeRoutes.session({ projectId, sessionId }))
  }

  const state = readState({ list, history, includeSettled }, t)
  const { renderFace } = views
  const source: InboxSource = {
    id: LOCAL_ASKS_SOURCE_ID,
    state,
    entries,
    renderFace: (_entry, look) => renderFace(look),
    renderCard,
    renderRecord,
    open: openSession
  }
  return { source, listed, listGap: list.data?.incomplete ?? null }
}

/** What is answered elsewhere leaves the one list, and stands in the other from then on. */
function useReadHistoryAfter(asks: readonly PendingAsk[] | undefined): void {
  // Undefined until the list has been read, but "" for an empty list: the check below relies on
  // that difference.
  const waiting = asks?.map(({ callback }) => callback.callbackId).join("\n")
  const known = useRef(waiting)
  useEffect(() => {
    // The first list only sets the mark, as nothing has changed yet. Afterwards any change counts:
    // going from two ids to one means that an ask was settled, perhaps elsewhere, and its record
    // has to be fetched.
    if (known.current !== undefined && waiting !== known.current) {
      void queryClient.invalidateQueries(codeTrpcKeys.pendingAsks.history.pathFilter())
    }
    known.current = waiting
  }, [waiting])
}

/**
 * While disabled it fetches nothing and, without cached data, stays pending. A `nextCursor` that
 * is null or undefined ends the pages.
 */
function useAskHistory(isEnabled: boolean, readsOnMount: boolean) {
  const { pendingAsks } = useCodeTRPC()
  return useInfiniteQuery(
    {
      ...pendingAsks.history.infiniteQueryOptions(
        {},
        { getNextPageParam: ({ nextCursor }) => nextCursor }
      ),
      enabled: isEnabled,
      refetchOnMount: readsOnMount ? "always" : true
    },
    queryClient
  )
}

type LocalTexts = ReturnType<typeof useTranslations<"Code.inbox.local">>

interface Reads {
  readonly list: ReturnType<typeof usePendingAsksList>
  readonly history: ReturnType<typeof useAskHistory>
  readonly includeSettled: boolean
}

/**
 * Old data outweighs a new error: the source fails only if there has never been a list. Later
 * failures keep it "ready" and are told through `missing`.
 */
function readState({ list, history, includeSettled }: Reads, t: LocalTexts): InboxSource["state"] {
  if (!list.data) {
    const retry = () => void list.refetch()
    return list.isError
      ? { kind: "failed", text: t("list_failed"), isRetrying: list.isFetching, retry }
      : { kind: "loading" }
  }
  // `includeSettled` has to be tested as well, for a disabled history can stay pending and would
  // keep the source loading for good.
  if (includeSettled && history.isPending) return { kind: "loading" }
  const problemOf = (text: string, { isFetching, refetch }: Reads["list"] | Reads["history"]) => ({
    text,
    isRetrying: isFetching,
    retry: () => void refetch()
  })
  // Just one problem is told at a time, those of the waiting list before that of the history. Each
  // brings the `refetch` of its own query, so a retry reads the one that is at fault.
  const missing = list.isError
    ? problemOf(t("list_failed"), list)
    : list.data.incomplete === "peer_unanswered"
      ? problemOf(t("incomplete"), list)
      : history.isError
        ? problemOf(t("history_failed"), history)
        : null
  // False without a next page; the state wants null there, hence the `|| null` below.
  const more = history.hasNextPage && {
    isLoading: history.isFetchingNextPage,
    load: () => void history.fetchNextPage()
  }
  return {
    kind: "ready",
    owners: [{ key: LOCAL_ASKS_OWNER_KEY, name: t("owner") }],
    more: more || null,
    missing
  }
}

/** Why a card is there again. */
function getRefusal(write: AskWrite | undefined, t: LocalTexts): string | null {
  if (!write || write.isAnswered) return null
  // A null reason means that no refusal with a reason came back, so the text speaks of sending.
  if (write.reason === null) return t("send_failed")
  return t(`refused.${isKnownReason(write.reason) ? write.reason : "other"}`)
}

/**
 * Reasons that have a text of their own under `refused.`; others share `refused.other`. A key
 * added here needs such a text too.
 */
const knownReasons = {
  callback_closed: true,
  invalid_output: true,
  peer_unanswered: true,
  session_not_here: true
} as const
/**
 * Looks at own keys only: with `in`, a reason such as "toString" would pass as known and ask for a
 * text that is not there.
 */
const isKnownReason = (reason: string): reason is keyof typeof knownReasons =>
  Object.hasOwn(knownReasons, reason)

/**
 * Without a project `openSession` has nowhere to lead, so the label, and with it the button, is
 * left out.
 */
const withOpenLabel = <Entry extends InboxShellEntry>(
  entry: Entry,
  { ask }: Pick<LocalAsk | SettledLocalAsk, "ask">,
  t: LocalTexts
): Entry => (ask.projectId === null ? entry : { ...entry, openLabel: t("open_session") })
