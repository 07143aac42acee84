import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { MessageColumn } from "../../../talk/messages/index.ts"
import { AskInPlace } from "../../asks/index.ts"
import { useNow } from "../../faces/index.ts"
import { useBotId } from "../../procedures/index.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** What the bot asks, where it asks it. */
export function InlineAsk({ item }: { readonly item: InboxItem }) {
  const { botName, computerCount } = useThreadHost()
  return (
    <MessageColumn isQuestion={false} hasBar={false} data-ask-id={item.inboxItemId}>
      <div className="-mx-hang">
        <AskInPlace
          botId={useBotId()}
          botName={botName}
          item={item}
          now={useNow()}
          computerCount={computerCount}
        />
      </div>
    </MessageColumn>
  )
}
