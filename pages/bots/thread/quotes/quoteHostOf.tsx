import type { ReactNode } from "react"
import { cutPassage } from "./cutPassage.ts"
import type { QuotedMessage, QuoteTarget } from "./QuoteTarget.ts"

/** How messages of a thread come into its composer. */
export interface QuoteHost {
  /** Lets passages of it be selected and quoted. */
  readonly renderQuotable: (quotable: {
    readonly message: QuotedMessage
    readonly children: ReactNode
  }) => ReactNode
  /** Tells whether it was taken. */
  readonly quoteMessage: (message: QuotedMessage, text: string) => boolean
}

export const quoteHostOf = (target: QuoteTarget): QuoteHost => ({
  renderQuotable: ({ message, children }) => (
    <div data-quotable={JSON.stringify(message)}>{children}</div>
  ),
  quoteMessage(message, text) {
    const passage = cutPassage(text.trim())
    const isTaken = passage !== "" && target.quote({ message, passage }, "")
    if (isTaken) target.focus()
    return isTaken
  }
})

/** Finds what `renderQuotable` has drawn. */
export const QUOTABLE = "[data-quotable]"

export const messageOfQuotable = ({ dataset }: HTMLElement): QuotedMessage =>
  JSON.parse(dataset["quotable"]!) as QuotedMessage
