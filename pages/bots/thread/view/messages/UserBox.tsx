import type { ReactNode } from "react"
import { UserMessageExpandableContent } from "../../../../talk/message-parts/index.ts"

/** Around what somebody has told the bot. A long text is folded. */
export const UserBox = ({ children }: { readonly children: ReactNode }) => (
  <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
    <UserMessageExpandableContent>{children}</UserMessageExpandableContent>
  </div>
)

/** What they speak of, or answer. */
export const Quote = ({ text }: { readonly text: string }) => (
  <blockquote
    dir="auto"
    className="border-s-2 border-default ps-3 wrap-anywhere whitespace-pre-wrap text-muted"
  >
    {text}
  </blockquote>
)
