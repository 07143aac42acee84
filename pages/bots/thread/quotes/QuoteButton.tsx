/*
 * Shows the action for quoting an answer, labelled by the thread's host; what is quoted is up to
 * the caller's `onQuote`.
 */
import { IconOpeningQuotationMark } from "../../../base/design-system/index.ts"
import { MessageAction } from "../../../talk/messages/index.ts"
import { useThreadHost } from "../view/ThreadHost.ts"

/** Takes a whole message into the composer. */
export function QuoteButton({ onQuote }: { readonly onQuote: () => void }) {
  const { copy } = useThreadHost()
  return (
    <MessageAction icon={IconOpeningQuotationMark} label={copy.quoteAnswer} onClick={onQuote} />
  )
}
