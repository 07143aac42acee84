import { createContext, useEffect, useState, type ReactNode } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { BotIdContext, useBotId, useBotStateReadOnly } from "../../procedures/index.ts"
import { toBotSummary } from "../summaries/summaries.ts"
import { useNow } from "./useNow.ts"

/** Asks that wait for an answer to the chief. Null on the chief's own page, and while nobody knows. */
export const ChiefWaitingContext = createContext<number | null>(null)

/** Stands around the page of a bot, whichever it is. */
export function ChiefWaitingProvider({ children }: { readonly children: ReactNode }) {
  const isChiefHere = useBotId() === OSKA_BOT_ID
  const [waiting, setWaiting] = useState<number | null>(null)
  return (
    <ChiefWaitingContext value={isChiefHere ? null : waiting}>
      {!isChiefHere && (
        <BotIdContext value={OSKA_BOT_ID}>
          <ChiefFollower onWaiting={setWaiting} />
        </BotIdContext>
      )}
      {children}
    </ChiefWaitingContext>
  )
}

function ChiefFollower({ onWaiting }: { readonly onWaiting: (waiting: number | null) => void }) {
  const chief = useBotStateReadOnly()
  const now = useNow()
  const waiting = chief.kind === "ready" ? toBotSummary(chief.state, now).waiting : null
  useEffect(() => onWaiting(waiting), [waiting, onWaiting])
  return null
}
