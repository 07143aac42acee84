import { Fragment } from "react"
import { cn } from "../../../base/design-system/index.ts"

interface FoundTextProps {
  readonly text: string
  readonly pattern: RegExp
  /** Where the words begin that are shown at the moment. */
  readonly currentStart: number | null
}

/** A text in which the words are marked that somebody looks for. */
export function FoundText({ text, pattern, currentStart }: FoundTextProps) {
  let end = 0
  const parts = Array.from(text.matchAll(pattern), ({ index, 0: words }) => {
    const before = text.slice(end, index)
    end = index + words.length
    return (
      <Fragment key={index}>
        {before}
        <mark
          aria-current={index === currentStart || undefined}
          className={cn(
            "rounded-xs bg-marker text-default",
            index === currentStart && "outline-2 outline-(--text-brand)"
          )}
        >
          {words}
        </mark>
      </Fragment>
    )
  })
  return [...parts, text.slice(end)]
}
