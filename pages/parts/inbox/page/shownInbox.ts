import { findPlaceAfterKey } from "../../../base/design-system/index.ts"
import type { CardAction } from "../model/InboxEntry.ts"

/** What of the inbox somebody wants to see. */
export interface ListView {
  readonly words: string
  /** Null for everybody's. */
  readonly ownerKey: string | null
}

/** An action that has taken effect. */
export interface LandedAction {
  readonly key: string
  readonly action: CardAction
  /** The list as it was until then. */
  readonly before: readonly string[]
  readonly view: ListView
}

export interface LeavingRow {
  readonly key: string
  readonly view: ListView
  /** It is drawn above this row while it goes; null for the end of the list. */
  readonly aboveKey: string | null
}

export interface ShownInbox {
  readonly chosenKey: string | null
  /** Where there is room for one column only, the card takes the list's place. */
  readonly isCardOpen: boolean
  /** What was answered last. */
  readonly landedKey: string | null
  readonly leaving: LeavingRow | null
  /** Grows whenever a lost focus has to go to the chosen row. */
  readonly moves: number
}

export function landAction(
  shown: ShownInbox,
  nextKey: string | null,
  { key, action, before, view }: LandedAction
): ShownInbox {
  const place = before.indexOf(key)
  const landed = {
    landedKey: action === "answered" ? key : null,
    leaving: place === -1 ? null : { key, view, aboveKey: before[place + 1] ?? null }
  }
  // It may take a while, and whoever reads another card by then stays there.
  if (shown.chosenKey !== key) return { ...shown, ...landed }
  return {
    ...landed,
    chosenKey: nextKey,
    isCardOpen: shown.isCardOpen && nextKey !== null,
    moves: shown.moves + 1
  }
}

/** Of the rows that ask for the same, the one after it, or else the one before it. */
export function chooseNextKey(group: readonly string[], key: string): string | null {
  const place = group.indexOf(key)
  if (place === -1) return group[0] ?? null
  return group[place + 1] ?? group[place - 1] ?? null
}

/** Where a key leads in the list, or null for a key that it has no use for. */
export function followListKey(
  pressed: string,
  keys: readonly string[],
  current: string
): string | null {
  const from = keys.indexOf(current)
  if (from === -1) return null
  const place = findPlaceAfterKey(pressed, { from, count: keys.length, orientation: "vertical" })
  return place === null ? null : keys[place]!
}
