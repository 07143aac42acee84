import type { ComponentProps } from "react"
import { cn } from "../../base/design-system/index.ts"

export interface MessageColumnProps extends ComponentProps<"article"> {
  readonly role?: never
  readonly isQuestion: boolean
  /** What can be done with the message stands below it. */
  readonly hasBar: boolean
}

/**
 * The reading column of one message. It is as wide as the page, so that what hangs in the margins belongs
 * to the message: the browser then leaves out those that are not in sight.
 */
export function MessageColumn({
  isQuestion,
  hasBar,
  className,
  children,
  ...article
}: MessageColumnProps) {
  return (
    <article
      {...article}
      className={cn(
        "group/message w-full [contain-intrinsic-block-size:auto_200px] [content-visibility:auto]",
        // With a bar below it a question has its distance from the answer. Boxes have a ring around them.
        !hasBar ? "py-3" : isQuestion ? "pt-3" : "pt-px pb-3",
        className
      )}
    >
      <div className="relative mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))]">
        {children}
      </div>
    </article>
  )
}
