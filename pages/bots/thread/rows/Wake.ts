import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import type { WakeReason } from "../events/typedViews.ts"
import type {
  HandOffItem,
  HiredChonk,
  OskaItem,
  PendingUserItem,
  ReasoningItem,
  ReplyItem,
  SessionFailedItem,
  ThreadItem,
  ToolItem,
  TurnErrorItem
} from "../items/ThreadItem.ts"
import type { CatchUp } from "./catchUp.ts"

/** What woke the bot, and what it did about it. */
export interface WakeGroup {
  readonly entry: readonly ThreadItem[]
  readonly oska: readonly OskaItem[]
}

export type WakeStep = ToolItem | HandOffItem | ReasoningItem

export interface WakeReply extends ReplyItem {
  /** Work that it has handed over while it wrote this. */
  readonly handoffs: readonly HandOffItem[]
}

/** Something that made a bot work, as people read it. Times are milliseconds since the epoch. */
export interface Wake {
  readonly at: number | null
  /** What its user has written, asked or answered to wake it. */
  readonly entry: readonly ThreadItem[]
  readonly earlierSteps: readonly WakeStep[]
  readonly steps: readonly WakeStep[]
  readonly laterSteps: readonly WakeStep[]
  readonly replies: readonly WakeReply[]
  /** That belong to no reply. */
  readonly handoffs: readonly HandOffItem[]
  readonly writtenPaths: readonly string[]
  readonly browsing: readonly BrowserVisit[]
  readonly failure: TurnErrorItem | null
  /** So many of the replies stand before the failure. */
  readonly repliesBeforeFailure: number
  readonly reasons: readonly WakeReason[]
  readonly isRunning: boolean
  readonly hasUserMessage: boolean
}

export interface BrowserVisit {
  /** Null when it was nowhere in particular. */
  readonly site: string | null
  readonly isRunning: boolean
}

/** What stands between wakes, or in place of one. */
export type SideItem = Extract<
  ThreadItem,
  { readonly kind: "user" | "answer" | "brief" | "connection" | "session_failed" }
>

interface Named<Kind extends string> {
  readonly kind: Kind
  readonly id: string
}

export type WakeEntry = Named<"wake"> & { readonly wake: Wake }

/** What the bot asks or tells there, for as long as it waits. */
export type AskEntry = Named<"ask"> & {
  readonly item: InboxItem
  /** Below the newest notice: those before it. */
  readonly older: readonly InboxItem[]
}

/** What came again and again, and told nobody anything: a routine, or the use of an app. */
export interface QuietSubject {
  readonly kind: "routine" | "app"
  readonly name: string
}

/** One block of a thread. */
export type ThreadEntry =
  | (Named<"time_mark"> & { readonly at: number })
  /** Reading ended before it. `day` is when a new day begins there, too. */
  | (Named<"new_line"> & { readonly day: number | null })
  | (Named<"catch_up"> & { readonly catchUp: CatchUp })
  | (Named<"item"> & { readonly item: SideItem | PendingUserItem | SessionFailedItem })
  | WakeEntry
  /** What another thread has reported, and nobody had to answer. */
  | (Named<"ended"> & { readonly wake: Wake })
  | (Named<"quiet_runs"> & { readonly of: QuietSubject; readonly runs: readonly WakeEntry[] })
  | AskEntry
  /** Another bot that was drafted there. */
  | (Named<"draft"> & { readonly chonk: HiredChonk })
