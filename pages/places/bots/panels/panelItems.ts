import type { RowView } from "../../../bots/documents/index.ts"
import type { SubAgentRow } from "../../../bots/faces/index.ts"
import type { Routine } from "../../../parts/schedules/index.ts"
import { routineKey, routineTitle, type BotPanelTarget } from "./panelTargets.ts"

/** One thing of a bot that can be opened, as the list of recent ones remembers it. */
export interface PanelItemRef {
  readonly kind: "document" | "thread" | "routine"
  readonly id: string
}

export interface PanelItem extends PanelItemRef {
  readonly title: string
  readonly subtitle: string
  readonly detail: string | null
  /** Its user hasn't seen it as it is. */
  readonly isNew: boolean
}

export interface PanelItemWords {
  readonly thread: string
  readonly routine: string
  readonly schedule: string
  readonly trigger: string
  readonly forYou: string
  readonly age: (time: number) => string
  readonly whenWords: (routine: Routine) => string | null
}

interface PanelItemsInput {
  /** Null as long as nobody knows them. */
  readonly documents: readonly RowView[] | null
  readonly subAgents: readonly SubAgentRow[]
  readonly routines: readonly Routine[]
}

/** Everything that a bot has: first what it has put there for its user. */
export function toPanelItems(
  { documents, subAgents, routines }: PanelItemsInput,
  words: PanelItemWords
): readonly PanelItem[] {
  return [
    ...(documents ?? []).map(({ path, title, extension, age, isForYou, freshness }): PanelItem => ({
      kind: "document",
      id: path,
      title,
      subtitle: withDetail(typeLabelOf(extension), isForYou ? words.forYou : ""),
      detail: age,
      isNew: hasDot(freshness)
    })),
    ...subAgents.map(({ id, title, updatedAt }): PanelItem => ({
      kind: "thread",
      id,
      title,
      subtitle: words.thread,
      detail: words.age(updatedAt),
      isNew: false
    })),
    ...routines.map((routine): PanelItem => ({
      kind: "routine",
      id: routineKey(routine),
      title: routineTitle(routine),
      subtitle: withDetail(words.routine, words[routine.kind]),
      detail: words.whenWords(routine),
      isNew: false
    }))
  ]
}

const hasDot = (freshness: RowView["freshness"]): boolean => freshness !== "seen"

const typeLabelOf = (extension: string): string => extension.toUpperCase()

const withDetail = (label: string, detail: string): string =>
  [label, detail].filter(Boolean).join(" · ")

/** Null for a routine that has gone meanwhile. */
export function toBotPanelTarget(
  { kind, id }: PanelItemRef,
  routines: readonly Routine[]
): BotPanelTarget | null {
  if (kind === "document") return { kind, path: id }
  if (kind === "thread") return { kind, threadId: id }
  const routine = routines.find((known) => routineKey(known) === id)
  return routine ? { kind, routine } : null
}

const MAX_RECENT_SHOWN = 6

/** Those that are still there, the last one first. */
export function toRecentEntries(
  recent: readonly PanelItemRef[],
  items: readonly PanelItem[]
): readonly PanelItem[] {
  const keyOf = ({ kind, id }: PanelItemRef): string => `${kind}:${id}`
  const known = new Map(items.map((item) => [keyOf(item), item]))
  return recent.flatMap((ref) => known.get(keyOf(ref)) ?? []).slice(0, MAX_RECENT_SHOWN)
}
