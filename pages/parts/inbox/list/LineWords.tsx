import { createContext, useContext, type ReactNode } from "react"
import type { RowLine } from "../model/InboxEntry.ts"

/** How a page draws what stands in a text, such as names. Without it the text stays plain. */
export const InlineRendererContext = createContext<((text: string) => ReactNode) | null>(null)

export function InboxInlineText({ text }: { readonly text: string }) {
  const render = useContext(InlineRendererContext)
  return render ? render(text) : text
}

/** A row shows a line at most, and a command or an answer may have a million letters. */
export const MOST_SHOWN = 300

export const LineWords = ({ line }: { readonly line: RowLine }) =>
  line.map((part, place) =>
    typeof part === "string" ? (
      // oxlint-disable-next-line react/no-array-index-key -- parts never change their order
      <InboxInlineText key={place} text={part.slice(0, MOST_SHOWN)} />
    ) : (
      // oxlint-disable-next-line react/no-array-index-key -- parts never change their order
      <span key={place} className="font-medium text-default">
        {part.strong.slice(0, MOST_SHOWN)}
      </span>
    )
  )
