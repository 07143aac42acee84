import { useEffect, type ReactNode } from "react"
import { tv } from "../../design-system/index.ts"
import { ChatInputContainer } from "./ChatInputContainer.tsx"
import { useSlideFromMiddle } from "./useSlideFromMiddle.ts"
import "./toastsAboveComposer.css"

const frameVariants = tv({
  base: "flex min-h-0 w-full flex-1 flex-col",
  slots: {
    rows: "flex min-h-0 w-full flex-1 flex-col",
    above: "flex min-h-0 flex-1 flex-col",
    below: "hidden"
  },
  variants: {
    isNew: {
      // The composer is in the middle of the window, and all of it scrolls where the window is low.
      true: {
        base: "overflow-x-clip overflow-y-auto",
        rows: "grid min-h-full flex-none grid-cols-1 grid-rows-[1fr_auto_1fr] py-4",
        above: "items-center justify-end gap-5 px-6 pb-8 text-center",
        below: "block"
      }
    }
  }
})

export interface ChatPageFrameProps {
  /** Nothing has been asked yet. */
  readonly isNew: boolean
  readonly input: ReactNode
  /** Under the composer of a new chat. */
  readonly below: ReactNode
  readonly children: ReactNode
}

/** Where the parts of a chat stand: its composer in the middle at first, and then at the end. */
export function ChatPageFrame({ isNew, input, below, children }: ChatPageFrameProps) {
  const styles = frameVariants({ isNew })
  const isComposerAtEnd = !isNew && Boolean(input)
  useEffect(() => {
    document.documentElement.toggleAttribute("data-composer-at-end", isComposerAtEnd)
    return () => document.documentElement.removeAttribute("data-composer-at-end")
  }, [isComposerAtEnd])
  return (
    <div className={styles.base()}>
      <div className={styles.rows()}>
        <div className={styles.above()}>{children}</div>
        <ChatInputContainer ref={useSlideFromMiddle(isNew)} className={isNew ? "" : "pb-4"}>
          {input}
        </ChatInputContainer>
        <div className={styles.below()}>{below}</div>
      </div>
    </div>
  )
}
