import type { ReactNode } from "react"
import { tv } from "../../../base/design-system/index.ts"

export interface ChatInputBarProps {
  /** "one-row": the controls stand beside the field. "recording": the field listens. */
  readonly layout?: "default" | "one-row" | "recording"
  readonly field: ReactNode
  /** At the start of the bar: what is added to the message. */
  readonly tools: ReactNode
  /** At its end: how it is answered, and the button that sends. */
  readonly actions: ReactNode
}

const barVariants = tv({
  base: "grid min-w-0",
  slots: {
    row: "@container/chat-input-row min-w-0",
    controls: "flex h-full min-w-0 items-center gap-0.5 ps-2.5 *:data-voice:order-first"
  },
  variants: {
    layout: {
      default: { base: "grid-rows-[minmax(0,1fr)_2.25em] gap-y-2" },
      "one-row": {
        base: "grid-rows-[minmax(0,1fr)_0]",
        row: "first:flex first:items-center first:gap-1"
      },
      recording: {
        base: "grid-rows-[minmax(0,1fr)_2.25em] gap-y-2",
        row: "first:relative first:after:absolute first:after:inset-x-0 first:after:-bottom-1 first:after:border-b first:after:border-dashed first:after:border-darker"
      }
    }
  }
})

/** The rows of a composer. What stands in them can fold by the row's width. */
export function ChatInputBar({ layout = "default", field, tools, actions }: ChatInputBarProps) {
  const styles = barVariants({ layout })
  const controls = (
    <>
      {tools}
      <span className="grow" />
      {actions}
    </>
  )
  return (
    <div className={styles.base()}>
      <div className={styles.row()}>
        {layout === "one-row" ? (
          <>
            {tools}
            <div className="min-w-0 flex-1">{field}</div>
            {actions}
          </>
        ) : (
          field
        )}
      </div>
      <div className={styles.row()}>
        {layout !== "one-row" && <div className={styles.controls()}>{controls}</div>}
      </div>
    </div>
  )
}
