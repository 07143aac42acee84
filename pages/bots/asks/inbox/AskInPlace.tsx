import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { BotIdContext } from "../../procedures/index.ts"
import { AskCard } from "../cards/AskCard.tsx"
import type { AskCardProps } from "../cards/AskCardProps.ts"
import { AskRecord } from "../cards/AskRecord.tsx"
import { askKeyOf } from "./kivetEntries.ts"
import { useInbox } from "./useInbox.ts"

export interface AskInPlaceProps extends Pick<
  AskCardProps,
  "botId" | "botName" | "onOpenDocument"
> {
  readonly item: InboxItem
  /** Milliseconds since the epoch. */
  readonly now: number
  readonly computerCount: number
  /** The service has it, and the card is no longer one to answer. */
  readonly onSettled?: () => void
}

/** A card where it was asked, outside of the inbox: it can be answered there, or tells how it has ended. */
export function AskInPlace({ item, now, onSettled, ...props }: AskInPlaceProps) {
  const { botId, botName } = props
  const { inboxItemId } = item
  const inbox = useInbox(now)
  const write = inbox.writes.get(askKeyOf(botId, inboxItemId)) ?? null
  const current = item.status === "open" && write?.item ? write.item : item
  if (current.status !== "open") {
    return <AskRecord botId={botId} botName={botName} item={current} write={write} />
  }
  const settle = async (writing: Promise<boolean>): Promise<boolean> => {
    const isSettled = await writing
    if (isSettled) onSettled?.()
    return isSettled
  }
  return (
    <BotIdContext value={botId}>
      <AskCard
        {...props}
        key={inboxItemId}
        item={item}
        write={write}
        onAnswer={(answer) => settle(inbox.answer(inboxItemId, answer, botId))}
        onDismiss={() => void settle(inbox.dismiss(inboxItemId, botId))}
        onSnooze={() => void settle(inbox.snooze(inboxItemId, botId))}
        onDecidePlugin={(decision) =>
          void (item.kind === "plugin" && settle(inbox.decidePlugin(item, decision, botId)))
        }
      />
    </BotIdContext>
  )
}
