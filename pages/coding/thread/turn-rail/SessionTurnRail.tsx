/*
 * Derives the turns from the items of a thread and hands both to `TurnRail`. The turns are
 * memoized by the items, so that the memoized rail can skip renders in which nothing it gets has
 * changed.
 */
import { useMemo, type RefObject } from "react"
import type { ThreadItem } from "../../session/index.ts"
import { sessionTurnRailTurns } from "./railTurns.ts"
import { TurnRail } from "./TurnRail.tsx"

interface SessionTurnRailProps {
  readonly items: readonly ThreadItem[]
  readonly frame: RefObject<HTMLElement | null>
  readonly onSelect: (itemKey: string) => void
}

export function SessionTurnRail({ items, ...props }: SessionTurnRailProps) {
  const turns = useMemo(() => sessionTurnRailTurns(items), [items])
  return <TurnRail {...props} turns={turns} items={items} />
}
