import { useMemo, type RefObject } from "react"
import { TurnRail } from "../../../coding/thread/index.ts"
import { inputRailModel, type RailTurn } from "../rows/inputRail.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import { useSameList } from "../useSameList.ts"
import { useThreadHost } from "./ThreadHost.ts"

interface BotTurnRailProps {
  readonly entries: readonly ThreadEntry[]
  readonly frame: RefObject<HTMLElement | null>
  /** Stays the same function. */
  readonly onSelect: (entryId: string) => void
}

/** The way to what its user has told the bot, and to what came of it. */
export function BotTurnRail({ entries, ...props }: BotTurnRailProps) {
  const { botName, copy, workers } = useThreadHost()
  const { turns: read, selectedTurnId } = useMemo(
    () => inputRailModel(entries, botName, workers, copy),
    [entries, botName, workers, copy]
  )
  const turns = useSameList(read, isSameTurn)
  const markers = useMemo(
    () => turns.map(({ id, preview }, turn) => ({ key: id, itemKey: id, turn, preview })),
    [turns]
  )
  return <TurnRail {...props} turns={markers} items={markers} markedKey={selectedTurnId} />
}

/** The rail may have thousands of markers. */
const isSameTurn = (one: RailTurn, other: RailTurn): boolean =>
  one.id === other.id && one.preview === other.preview
