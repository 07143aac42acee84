/*
 * Lays out a meeting's page and its chat side by side in a container of at least 960 pixels, and
 * one in place of the other below that. The outer component owns whether the chat is open; the
 * inner one loads the chat, draws the button that opens it and handles closing and focus. Nothing
 * of the chat is mounted until the meeting is known.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useRef, useState, type ReactNode } from "react"
import { flushSync } from "react-dom"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { cn, IconChatBubble, IconXmark, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { DesktopRecording } from "../recording/useDesktopRecordingControls.ts"
import { MeetingChatPanel } from "./lateMeetingChatPanel.ts"
import { MeetingChatEnvironmentProvider } from "./MeetingChatContexts.tsx"
import { useMeetingChat } from "./useMeetingChat.ts"

interface MeetingBesideChatProps {
  /** Null until it is known. */
  readonly meeting: MeetingDetails | null
  /** Nobody can ask about a meeting of which only this computer knows. */
  readonly isKnownToService: boolean
  readonly recording: DesktopRecording
  /** The meeting's page. */
  readonly children: ReactNode
}

/** A meeting with the chat about it. Where there is no room for both, one opens over the other. */
export function MeetingBesideChat({ meeting, children, ...about }: MeetingBesideChatProps) {
  // Matters in a narrow container only: in a wide one the styles show both parts whatever it says.
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="@container/meeting relative flex min-h-0 flex-1">
      <div
        className={cn(
          "min-w-0 flex-1 flex-col @min-[960px]/meeting:flex",
          isOpen ? "hidden" : "flex"
        )}
      >
        {children}
      </div>
      {meeting && <ChatAside {...about} meeting={meeting} isOpen={isOpen} onOpenChange={setOpen} />}
    </div>
  )
}

interface ChatAsideProps extends Pick<MeetingBesideChatProps, "isKnownToService" | "recording"> {
  readonly meeting: MeetingDetails
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/**
 * One shared array, so that the default stays the same object between renders and values memoized
 * on the features hold.
 */
const noFeatures: readonly string[] = []

function ChatAside({ meeting, isOpen, onOpenChange, ...about }: ChatAsideProps) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  const meetingChat = useMeetingChat({ meeting, ...about })
  const { isShown } = meetingChat
  const { data: features = noFeatures } = useQuery(
    procedureUtils.chat.enabledFeatures.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  // A count and not a flag, so each opening gives a new value: 1 the first time, 2 the next.
  const [focusCount, setFocusCount] = useState(0)
  const openButton = useRef<HTMLButtonElement>(null)
  // A chat that is no longer shown must not stay open, or the page would remain hidden in a narrow
  // container with nothing in its place.
  useEffect(() => {
    if (!isShown) onOpenChange(false)
  }, [isShown, onOpenChange])
  if (!isShown) return null
  const close = (): void => {
    // The open button exists only while the chat is closed. Without flushSync it would not be
    // rendered yet on the next line, and the focus would go nowhere.
    flushSync(() => onOpenChange(false))
    openButton.current?.focus()
  }
  // Returns isOpen as it was in this render, so it tells whether the key closed something even
  // after close() has run.
  const closeByKey = (): boolean => {
    if (isOpen) close()
    return isOpen
  }
  return (
    <>
      {!isOpen && (
        <SivoButton
          ref={openButton}
          icon={IconChatBubble}
          className="absolute end-6 bottom-6 shadow-menu @min-[960px]/meeting:hidden"
          onClick={() => {
            onOpenChange(true)
            setFocusCount((last) => last + 1)
          }}
        >
          {t("chat")}
        </SivoButton>
      )}
      <aside
        aria-label={t("chat")}
        className={cn(
          "min-h-0 w-full flex-col border-default @min-[960px]/meeting:flex @min-[960px]/meeting:w-105 @min-[960px]/meeting:border-s",
          isOpen ? "flex" : "hidden"
        )}
        onKeyDown={(event) => {
          // A key that something inside has already handled must not close the chat as well.
          if (event.key === "Escape" && !event.defaultPrevented) closeByKey()
        }}
      >
        <header className="flex h-12 shrink-0 items-center px-3 @min-[960px]/meeting:hidden">
          <SivoButton variant="ghost" icon={IconXmark} onClick={close}>
            {t("chat_close")}
          </SivoButton>
        </header>
        <MeetingChatEnvironmentProvider features={features}>
          <MeetingChatPanel
            meeting={meeting}
            meetingChat={meetingChat}
            focusCount={focusCount}
            onEscape={closeByKey}
          />
        </MeetingChatEnvironmentProvider>
      </aside>
    </>
  )
}
