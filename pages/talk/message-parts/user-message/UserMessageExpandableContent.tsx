import { useLayoutEffect, useRef, useState, type ReactNode } from "react"
import {
  cn,
  IconChevronDownSm,
  IconChevronUpSm,
  SivoButton,
  SivoButtonTailIcon
} from "../../../base/design-system/index.ts"
import { useChatShellStopFollowing } from "../../scroll/index.ts"
import { useUserMessageTranslations } from "./useUserMessageTranslations.ts"

/** CSS pixels to which a long message is cut. */
const USER_MESSAGE_COLLAPSED_MAX_HEIGHT_PX = 400
const EXPAND_TRANSITION = "max-height 0.2s ease-in-out"
/** When the text itself changes, as in a narrower window. */
const NO_TRANSITION = "none"

/** What the user wrote. Of a long text it shows the beginning, until the reader wants more. */
export function UserMessageExpandableContent({ children }: { readonly children: ReactNode }) {
  const t = useUserMessageTranslations()
  const stopFollowing = useChatShellStopFollowing()
  const frame = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const [isLong, setIsLong] = useState(false)
  const [isExpanded, setIsExpanded] = useState(false)
  const [transition, setTransition] = useState(NO_TRANSITION)

  useLayoutEffect(() => {
    const observer = new ResizeObserver(([entry]) => {
      const height = entry?.borderBoxSize[0]?.blockSize ?? 0
      frame.current?.style.setProperty("--content-height", `${height}px`)
      setIsLong(height > USER_MESSAGE_COLLAPSED_MAX_HEIGHT_PX)
    })
    if (content.current) observer.observe(content.current)
    return () => observer.disconnect()
  }, [])

  const toggle = (): void => {
    // The reader wants to see what opens, not the end of the conversation.
    stopFollowing()
    setTransition(EXPAND_TRANSITION)
    setIsExpanded(!isExpanded)
  }

  return (
    <>
      <div
        ref={frame}
        // The browser's search has found something further down.
        onScroll={({ currentTarget }) => {
          currentTarget.scrollTop = 0
          setIsExpanded(true)
        }}
        onTransitionEnd={() => setTransition(NO_TRANSITION)}
        style={{
          maxHeight: isExpanded ? "var(--content-height)" : USER_MESSAGE_COLLAPSED_MAX_HEIGHT_PX,
          transition
        }}
        className={cn(
          "overflow-hidden motion-reduce:transition-none!",
          isLong && !isExpanded && "mask-[linear-gradient(#000_calc(100%-48px),transparent)]"
        )}
      >
        <div ref={content}>{children}</div>
      </div>
      {isLong && (
        <SivoButton
          variant="ghost"
          aria-expanded={isExpanded}
          onClick={toggle}
          className="-ms-2.75 mt-1"
        >
          {t(isExpanded ? "show_less" : "show_more")}
          <SivoButtonTailIcon icon={isExpanded ? IconChevronUpSm : IconChevronDownSm} />
        </SivoButton>
      )}
    </>
  )
}
