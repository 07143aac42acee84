import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { ThreadItem } from "../../session/index.ts"

/** One turn as the rail beside the conversation marks it. */
export interface RailTurn {
  /** Of the item that the turn begins with. */
  readonly itemKey: string
  readonly turn: number
  /** One line. */
  readonly preview: string
}

export interface ItemOfTurn {
  readonly key: string
  readonly turn: number
}

/** In characters. A prompt may hold a whole file: only its beginning is read. */
const READ_LENGTH = 1000
const PREVIEW_LENGTH = 320

export function sessionTurnRailTurns(items: readonly ThreadItem[]): readonly RailTurn[] {
  const turns = new Map<number, RailTurn>()
  for (const item of items) {
    const { key, turn } = item
    if (turns.has(turn)) continue
    const text = toOneLine(readText(item).slice(0, READ_LENGTH))
    turns.set(turn, { itemKey: key, turn, preview: text.slice(0, PREVIEW_LENGTH) })
  }
  return [...turns.values()]
}

function readText(item: ThreadItem): string {
  if (item.type === "user-message") return item.text
  if (item.type === "loop-runs") return item.prompt
  const text = item.parts.find((part) => part.type === "text")
  return text?.text ?? ""
}

export const toTurnByKey = (items: readonly ItemOfTurn[]): ReadonlyMap<string, number> =>
  new Map(items.map(({ key, turn }) => [key, turn]))

/** The turn that the reader sees; null before the first one. */
export function turnAtViewport(
  scroller: HTMLElement,
  turnByKey: ReadonlyMap<string, number>,
  latestTurn: number | undefined
): number | null {
  const rows = [...scroller.querySelectorAll<HTMLElement>("[data-conversation-item-key]")]
  const turnOf = (row: HTMLElement | undefined) =>
    turnByKey.get(row?.dataset["conversationItemKey"] ?? "")
  const { scrollHeight, clientHeight, scrollTop } = scroller
  const isAtEnd = scrollHeight - clientHeight - scrollTop <= 1
  const lastRow = rows.findLast((row) => turnOf(row) !== undefined)
  if (isAtEnd && latestTurn !== undefined && turnOf(lastRow) === latestTurn) return latestTurn
  const readingLine = scroller.getBoundingClientRect().top + clientHeight / 2 + 1
  const row = rows.findLast(
    (candidate) =>
      turnOf(candidate) !== undefined && candidate.getBoundingClientRect().top <= readingLine
  )
  return turnOf(row) ?? null
}

/** Whether the row of an item is in sight, at least in part. */
export function isItemInSight(scroller: HTMLElement, itemKey: string): boolean {
  const row = scroller.querySelector(`[data-conversation-item-key="${CSS.escape(itemKey)}"]`)
  if (!row) return false
  const view = scroller.getBoundingClientRect()
  const { top, bottom } = row.getBoundingClientRect()
  return bottom > view.top && top < view.bottom
}
