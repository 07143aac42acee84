import type { ReactNode } from "react"
import { tv } from "../../../base/design-system/index.ts"
import { ChatInputContainer } from "../../../talk/composer/index.ts"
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
      // The composer is in the middle of the window. Where that is low all of it scrolls, but a question
      // of many lines still has its button in sight.
      true: {
        base: "overflow-x-clip overflow-y-auto",
        rows: "grid min-h-full flex-none grid-cols-1 grid-rows-[1fr_auto_1fr] py-4 [@media(max-height:560px)]:grid-rows-[auto_auto_1fr]",
        above:
          "items-center justify-end gap-5 px-6 pb-8 text-center [@media(max-height:560px)]:pb-4",
        below: "block"
      }
    },
    // Much stands below the composer: all of it begins at the top.
    isList: {
      true: {
        base: "[scrollbar-gutter:stable]",
        rows: "grid-rows-[auto_auto_1fr] pt-0",
        above: "block p-0 text-start"
      }
    }
  }
})

export interface ChatPageFrameProps {
  /** Nothing has been asked yet. */
  readonly isNew: boolean
  /** What stands below the composer may be long. */
  readonly hasListBelow?: boolean
  readonly input: ReactNode
  /** Under the composer of a new chat. */
  readonly below: ReactNode
  readonly children: ReactNode
}

/** Where the parts of a chat stand: its composer in the middle at first, and then at the end. */
export function ChatPageFrame({
  isNew,
  hasListBelow = false,
  input,
  below,
  children
}: ChatPageFrameProps) {
  const styles = frameVariants({ isNew, isList: isNew && hasListBelow })
  return (
    <div className={styles.base()}>
      <div className={styles.rows()}>
        <div className={styles.above()}>{children}</div>
        <ChatInputContainer
          ref={useSlideFromMiddle(isNew)}
          column={isNew && hasListBelow ? "page" : "reading"}
          className={isNew ? "" : "composer-at-end pb-4"}
        >
          {input}
        </ChatInputContainer>
        <div className={styles.below()}>{below}</div>
      </div>
    </div>
  )
}
