/*
 * Shows an ask of the bot as a card within the thread, with earlier notices folded away beneath
 * it. Each card gets its surroundings from the thread's host: quoting, claims and documents. Once
 * a card is settled, the host is told first, and then the keyboard focus moves on to the next card
 * or the composer.
 */
import { useState, type ReactNode } from "react"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MessageColumn } from "../../../talk/messages/index.ts"
import { AskClaimsContext, AskInPlace, askKeyOf, QuoteHostContext } from "../../asks/index.ts"
import { useNow } from "../../faces/index.ts"
import { useBotId } from "../../procedures/index.ts"
import { askEntryId } from "../rows/inlineAsks.ts"
import { useThreadHost } from "./ThreadHost.ts"

interface InlineAskProps {
  readonly item: InboxItem
  /**
   * Shown in the order given, so the caller has to put the newest first.
   */
  readonly older: readonly InboxItem[]
}

/** What the bot asks, where it asks it. What it has told stands there as one stack, the newest on top. */
export function InlineAsk({ item, older }: InlineAskProps) {
  const t = useTranslations("Bots.thread")
  const [isOpen, setIsOpen] = useState(false)
  return (
    <MessageColumn isQuestion={false} hasBar={false}>
      <div className="-mx-hang grid gap-2">
        <OpenAsk item={item} />
        {older.length > 0 && (
          <SivoButton
            variant="ghost-muted"
            size="sm"
            aria-expanded={isOpen}
            className="justify-self-start"
            onClick={() => setIsOpen(!isOpen)}
          >
            {t("earlier_notices", { count: older.length })}
          </SivoButton>
        )}
        {isOpen && older.map((notice) => <OpenAsk key={notice.inboxItemId} item={notice} />)}
      </div>
    </MessageColumn>
  )
}

function OpenAsk({ item }: { readonly item: InboxItem }) {
  const { botName, computerCount, writing, showSent, onOpenDocument } = useThreadHost()
  const botId = useBotId()
  const { inboxItemId, createdAt } = item
  const cardId = askKeyOf(botId, inboxItemId)
  // A passage quoted from the card counts as part of an assistant message. Its id is that of the
  // thread entry, not the bare inbox id.
  const makeQuotable = (children: ReactNode): ReactNode =>
    writing.quotes.renderQuotable({
      message: { id: askEntryId(item), role: "assistant", at: createdAt },
      children
    })
  // handFocusOn finds the cards by this attribute, so both have to change together.
  return (
    <div data-ask-id={inboxItemId}>
      <QuoteHostContext value={makeQuotable}>
        <AskClaimsContext value={{ claims: writing.claims, cardId }}>
          <AskInPlace
            botId={botId}
            botName={botName}
            item={item}
            now={useNow()}
            computerCount={computerCount}
            {...(onOpenDocument && { onOpenDocument })}
            onSettled={() => {
              showSent(inboxItemId)
              handFocusOn(inboxItemId, writing.focus)
            }}
          />
        </AskClaimsContext>
      </QuoteHostContext>
    </div>
  )
}

/** To the next card that waits in the thread, or to the composer. Whoever has gone elsewhere stays there. */
function handFocusOn(settledId: string, toComposer: () => void): void {
  // Read from the page at this moment, in document order, so opened earlier notices count as cards
  // too.
  const cards = [...document.querySelectorAll<HTMLElement>("[data-ask-id]")]
  const at = cards.findIndex((card) => card.dataset["askId"] === settledId)
  const { activeElement } = document
  // The body has the focus when the focused element has vanished, as a pressed button may. If the
  // settled card is gone, at is -1: focus then moves only from the body, and to the first card.
  if (activeElement !== document.body && !cards[at]?.contains(activeElement)) return
  // The search doesn't wrap around: after the last card, or where the next one has no section, the
  // composer gets the focus.
  const next = cards[at + 1]?.querySelector<HTMLElement>("section")
  if (next) next.focus({ focusVisible: true })
  else toComposer()
}
