import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useCallback, useEffect, useMemo, useRef, useState } from "react"
import type { BotDocument } from "#shared/records/bots/BotProject.ts"
import type { DocumentListAnswer } from "#shared/service/bots/documents.ts"
import { useDatesCopy } from "../../../parts/schedules/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useChonkNames } from "../../faces/index.ts"
import {
  useDadiVudClient,
  useDadiVudTRPC,
  useListedKivets,
  withPatience
} from "../../procedures/index.ts"
import type { Place } from "./paths.ts"
import {
  findTwins,
  toListedDocument,
  toRowView,
  type ListedDocument,
  type RowView
} from "./rows.ts"
import { useSeenDocuments } from "./seenDocuments.ts"
import { useDocumentsCopy } from "./useDocumentsCopy.ts"
import { useEndedKivets } from "./useEndedKivets.ts"
import { useProjectNames } from "./useProjectNames.ts"

/** The documents of a bot, as its user sees them. */
export type DocumentsView =
  | { readonly kind: "loading" }
  | { readonly kind: "failed"; readonly retry: () => void; readonly isRetrying: boolean }
  | {
      readonly kind: "ready"
      readonly listing: DocumentListAnswer
      readonly place: Place
      /** Most of a long list is never seen: who shows some of it makes these rows alone. */
      readonly rowOf: (document: BotDocument) => RowView
      /** All of them, in the order of the lists: first those for the user. */
      readonly rows: readonly RowView[]
    }

const NO_KIVETS: ReadonlySet<string> = new Set()

/** `change` is that of the bot's state: another one means that the list is another one. */
export function useDocuments(botId: string, now: number, change: number | null): DocumentsView {
  const pacedChange = usePacedChange(change)
  const procedures = useDadiVudTRPC()
  const client = useDadiVudClient()
  const query = useQuery(
    {
      ...withPatience,
      // Nobody asks by the clock: the bot tells when there is something new.
      queryKey: [...procedures.documents.list.queryKey({ botId }), pacedChange],
      queryFn: () => client.documents.list.query({ botId }),
      placeholderData: keepPreviousData
    },
    queryClient
  )
  const listing = query.data
  const place = usePlace(botId, listing)
  const seen = useSeenDocuments(botId)
  const copy = useDocumentsCopy()
  const dates = useDatesCopy()
  const documents = useMemo(
    () => [...(listing?.forYou ?? []), ...(listing?.others ?? [])],
    [listing]
  )
  const isTwin = useMemo(() => findTwins(documents), [documents])
  const rowOf = useCallback(
    (document: BotDocument): RowView => {
      const row = toRowView(document, seen[document.path] ?? null, now, place, copy, dates)
      return isTwin(document.path) ? { ...row, title: row.fileName } : row
    },
    [seen, now, place, copy, dates, isTwin]
  )
  const { refetch, isRefetching } = query
  return useMemo((): DocumentsView => {
    if (listing) return readyView(listing, place, documents, rowOf)
    if (!query.isError) return { kind: "loading" }
    return { kind: "failed", retry: () => void refetch(), isRetrying: isRefetching }
  }, [listing, place, documents, rowOf, query.isError, refetch, isRefetching])
}

function readyView(
  listing: DocumentListAnswer,
  place: Place,
  documents: readonly BotDocument[],
  rowOf: (document: BotDocument) => RowView
): DocumentsView {
  let rows: readonly RowView[] | undefined
  return {
    kind: "ready",
    listing,
    place,
    rowOf,
    get rows() {
      return (rows ??= documents.map(rowOf))
    }
  }
}

const READ_AGAIN_MS = 1000

/** A bot that gets a folder tells of each file. The list is read for many of them at once. */
function usePacedChange(change: number | null): number | null {
  const [paced, setPaced] = useState(change)
  const mayReadAt = useRef(0)
  useEffect(() => {
    if (change === paced) return undefined
    const read = (): void => {
      mayReadAt.current = Date.now() + READ_AGAIN_MS
      setPaced(change)
    }
    const timer = setTimeout(read, Math.max(0, mayReadAt.current - Date.now()))
    return () => clearTimeout(timer)
  }, [change, paced])
  return paced
}

function usePlace(botId: string, listing: DocumentListAnswer | undefined): Place {
  const kivetNames = useChonkNames()
  const unavailableKivets = useListedKivets({ select: unavailableOf }).data ?? NO_KIVETS
  const ownerName = kivetNames.get(botId) ?? ""
  const defaultFolder = `bots/${botId}/`
  const listsAll = listing?.scope.kind === "all"
  const kivetNamesKnown = kivetNames.size > 0
  const projectNames = useProjectNames(listing)
  const named = useMemo(
    (): Omit<Place, "endedKivets"> => ({
      scope: listsAll ? { kind: "all" } : { kind: "kivet", folder: defaultFolder },
      defaultFolder,
      ownerName,
      kivetNames,
      kivetNamesKnown,
      unavailableKivets,
      projectNames
    }),
    [
      listsAll,
      defaultFolder,
      ownerName,
      kivetNames,
      kivetNamesKnown,
      unavailableKivets,
      projectNames
    ]
  )
  const endedKivets = useEndedKivets(named, listing)
  return useMemo(() => ({ ...named, endedKivets }), [named, endedKivets])
}

const unavailableOf = ({
  kivets
}: {
  readonly kivets: readonly { readonly botId: string; readonly status: string }[]
}): ReadonlySet<string> =>
  new Set(kivets.flatMap(({ botId, status }) => (status === "unavailable" ? botId : [])))

/** For whoever has changed something: the bot's state may tell of it a moment later. */
export function useReadListAgain(): () => Promise<void> {
  const { documents } = useDadiVudTRPC()
  return useCallback(() => queryClient.invalidateQueries(documents.list.pathFilter()), [documents])
}

/** Looks a document up in all lists that were read. */
export function useFindListed(): (path: string) => ListedDocument {
  const { documents } = useDadiVudTRPC()
  return useCallback(
    (path) => {
      const lists = queryClient.getQueriesData<DocumentListAnswer>(documents.list.pathFilter())
      const found = lists.map(([, listing]) => toListedDocument(listing, path))
      return found.find(({ kind }) => kind === "listed") ?? { kind: "unknown" }
    },
    [documents]
  )
}
