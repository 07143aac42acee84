import type { ReactNode } from "react"
import type { Placing } from "./placingOf.ts"

/** A line of plain and of emphasised words. */
export type RowLine = readonly (string | { readonly strong: string })[]

export const wordsOf = (part: RowLine[number]): string =>
  typeof part === "string" ? part : part.strong

/** One thing that the inbox lists, whoever has put it there. */
export interface InboxShellEntry {
  /** Stays the same once it is settled. */
  readonly key: string
  readonly sourceId: string
  readonly placing: Placing
  /** Milliseconds since the epoch. */
  readonly createdAt: number
  readonly ownerKey: string
  readonly ownerName: string
  readonly searchText: string
  readonly title: string
  readonly line: RowLine
  /** Such as a folder's name. */
  readonly where: string | null
  /** Of a button that leads to where it comes from; left out where nothing does. */
  readonly openLabel?: string
}

/** What was done on a card. */
export type CardAction = "answered" | "dismissed"

/** Something is missing in the list, and how that may change. */
export interface InboxProblem {
  readonly text: string
  readonly isRetrying: boolean
  readonly retry: () => void
}

/** Older entries that were not read yet. */
export interface InboxMore {
  readonly isLoading: boolean
  readonly load: () => void
}

export interface InboxOwner {
  readonly key: string
  readonly name: string
}

export type InboxSourceState =
  | { readonly kind: "loading" }
  | ({ readonly kind: "failed" } & InboxProblem)
  | {
      readonly kind: "ready"
      readonly owners: readonly InboxOwner[]
      readonly more: InboxMore | null
      readonly missing: InboxProblem | null
    }

export interface FaceLook {
  readonly size: "row" | "card"
  readonly isAsleep: boolean
}

/** Brings entries of one kind into the inbox, with all that is particular to them. */
export interface InboxSource {
  readonly id: string
  readonly state: InboxSourceState
  readonly entries: readonly InboxShellEntry[]
  readonly renderFace: (entry: InboxShellEntry, look: FaceLook) => ReactNode
  readonly renderBadge?: (entry: InboxShellEntry) => ReactNode
  /** Call `onActed` before the card goes. */
  readonly renderCard: (entry: InboxShellEntry, onActed: (action: CardAction) => void) => ReactNode
  /** How something settled has ended. */
  readonly renderRecord: (entry: InboxShellEntry) => ReactNode
  /** Leads to where it comes from. */
  readonly open: (entry: InboxShellEntry) => void
}
