/*
 * Decides what stands in the chat's place: an error with a retry, a skeleton, a plain notice, or
 * the chat itself. Once there is a chat, SideChat runs it, and small components above its composer
 * store the id of a new chat, add the live transcript to questions and offer prompts. They read
 * the meeting's state through the scope provider around them, or get what they need as props. An
 * error thrown while the chat renders is reported and replaced by the same alert as a failed load.
 */
import { CatchBoundary, type ErrorComponentProps } from "@tanstack/react-router"
import { useEffect, useMemo } from "react"
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import {
  IconSparkle,
  SivoAlert,
  SivoButton,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import { AwaitedAnswer } from "../../../service/routes/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import { serializeLiveMeetingTranscript, useChat } from "../../../talk/conversation/index.ts"
import { SideChat } from "../../../talk/side-chat/index.ts"
import {
  MeetingChatScopeProvider,
  useMeetingChatEnvironment,
  useMeetingChatScope
} from "./MeetingChatContexts.tsx"
import {
  getMeetingChatScopeTranslationKey,
  MEETING_CHAT_STATES,
  resolveMeetingChatStarterPrompts
} from "./meetingChatState.ts"
import { useIsMeetingChatIdle } from "./useIsMeetingChatIdle.ts"
import { refreshMeetingChats, rememberMeetingChat, type MeetingChat } from "./useMeetingChat.ts"

/**
 * How often the prompts look at the clock again.
 */
const CLOCK_MS = 30_000

export interface MeetingChatPanelProps {
  readonly meeting: MeetingDetails
  readonly meetingChat: MeetingChat
  /** Grows when the next thing to do is to write here. */
  readonly focusCount: number
  /** From the composer. Tells whether the key is used up. */
  readonly onEscape: () => boolean
}

/** Answers questions about a meeting, also while it goes on. */
export function MeetingChatPanel({
  meeting,
  meetingChat,
  focusCount,
  onEscape
}: MeetingChatPanelProps) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  const { state, chat, hasFailed, retry } = meetingChat
  const { id, calendarEvent, startedAt, speakerNames } = meeting
  const { features } = useMeetingChatEnvironment()
  // Turns each feature on by its name: ["a", "b"] becomes { tools: { a: true, b: true } }. The
  // memo keeps the same object until the features change.
  const chosen = useMemo(
    () => ({ tools: Object.fromEntries(features.map((feature) => [feature, true])) }),
    [features]
  )
  // Comes before the check for a missing chat, as a failed load would otherwise look like one that
  // still goes on.
  if (hasFailed) return <MeetingChatPanelFailure onRetry={retry} />
  if (!chat) {
    return (
      <AwaitedAnswer renderLate={(askAgain) => <MeetingChatPanelFailure onRetry={askAgain} />}>
        <MeetingChatPanelSkeleton />
      </AwaitedAnswer>
    )
  }
  // The message's key is built from the state, so another state added here needs a translation of
  // its own.
  if (state === MEETING_CHAT_STATES.PROCESSING || state === MEETING_CHAT_STATES.SUMMARY_FAILED) {
    return (
      <p
        role="status"
        className="m-auto max-w-80 p-6 text-center text-ui-sm text-balance text-muted"
      >
        {t(`chat_${state}`)}
      </p>
    )
  }
  // The boundary starts afresh when the chat's id changes, so an error from one chat doesn't cover
  // the next.
  return (
    <CatchBoundary
      getResetKey={() => chat.chatId ?? ""}
      onCatch={(error) => captureException(error)}
      errorComponent={BrokenChat}
    >
      <MeetingChatScopeProvider
        state={state}
        hasCalendarEvent={calendarEvent !== null}
        startedAt={startedAt}
      >
        <SideChat
          productType={PRODUCT_TYPES.CHAT}
          chatId={chat.chatId ?? undefined}
          meetingId={id}
          focusCount={focusCount}
          onEscape={onEscape}
          chosen={chosen}
          placeholder={t("chat_placeholder")}
          aboveComposer={
            <>
              <MadeChat meetingId={id} />
              {state === MEETING_CHAT_STATES.LIVE && (
                <LiveMeeting meetingId={id} speakerNames={speakerNames} />
              )}
              <StarterPrompts />
            </>
          }
        >
          <EmptyScope />
        </SideChat>
      </MeetingChatScopeProvider>
    </CatchBoundary>
  )
}

/** It may have been deleted in another window: the meeting then has none. */
function BrokenChat({ reset }: ErrorComponentProps) {
  // Resets only after the chats were refreshed, as the same broken chat would otherwise be
  // rendered again. If the refresh fails the alert stays, and the user can try once more.
  return (
    <MeetingChatPanelFailure onRetry={() => void refreshMeetingChats().then(reset, () => {})} />
  )
}

function MadeChat({ meetingId }: { readonly meetingId: string }) {
  const { chatId } = useChat()
  // The id is null until a chat exists. From then on it is remembered for the meeting, so the rest
  // of the app's meeting chat state can know it.
  useEffect(() => {
    if (chatId !== null) rememberMeetingChat(meetingId, chatId)
  }, [meetingId, chatId])
  return null
}

/** Each question brings along what has been said by then. */
function LiveMeeting({
  meetingId,
  speakerNames
}: Pick<MeetingDetails, "speakerNames"> & { readonly meetingId: string }) {
  const { conversation } = useChat()
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  // The effect hands back what listenToMeeting returns, which React uses as the cleanup when the
  // meeting or its speakers' names change.
  useEffect(
    () =>
      conversation.listenToMeeting(async () => {
        // Asked for when the listener is called and from 0 each time, so it yields the transcript
        // as it stands then, not just what is new.
        const words = runtime.command("recording.transcript", { meetingId, from: 0 })
        // A transcript that can't be read becomes null and adds nothing, rather than making the
        // listener fail.
        const segments = await valueOrThrow(words).catch(() => null)
        if (!segments) return {}
        const names = new Map(Object.entries(speakerNames))
        return {
          liveMeetingTranscript: serializeLiveMeetingTranscript({ meetingId, segments }, names)
        }
      }),
    [conversation, runtime, meetingId, speakerNames]
  )
  return null
}

function EmptyScope() {
  const t = useTranslations("Meetings.meeting_detailed_view")
  // Some states may have no text of their own; the icon then stands alone.
  const scope = getMeetingChatScopeTranslationKey(useMeetingChatScope().state)
  return (
    <>
      <IconSparkle aria-hidden size={28} className="icon-accent" />
      {scope && <p className="max-w-72 text-ui-sm text-balance text-muted">{t(scope)}</p>}
    </>
  )
}

/** What one could ask, for those who look for a beginning. */
function StarterPrompts() {
  const t = useTranslations("Meetings.meeting_detailed_view.chat_prompts")
  const { state, hasCalendarEvent, startedAt } = useMeetingChatScope()
  const { messages, isGenerating } = useChat()
  const input = useChatInput()
  // Renders again by the clock, so the prompts can change as a recording grows longer even if
  // nothing else happens.
  const now = useNow({ updateInterval: CLOCK_MS })
  const lastQuestion = messages.findLast(({ role }) => role === "user")
  const isIdle = useIsMeetingChatIdle({ lastUserMessageAt: lastQuestion?.createdAt ?? null })
  // A start at 10:00 seen at 10:05 gives 300000. An unknown start stays null and isn't taken for
  // zero.
  const prompts = resolveMeetingChatStarterPrompts({
    state,
    hasCalendarEvent,
    elapsedRecordingMs: startedAt && now.getTime() - startedAt.getTime()
  })
  // Stands after the hooks, which must run on each render, also while the prompts are hidden.
  if (!isIdle || isGenerating || prompts.length === 0) return null
  // Each prompt is a translation key, and a click sends the same translated text that the button
  // shows.
  return (
    <ul aria-label={t("label")} className="flex flex-wrap gap-1.5 pb-2">
      {prompts.map((prompt) => (
        <li key={prompt}>
          <SivoButton
            size="sm"
            variant="secondary"
            onClick={() =>
              void input.current?.submitWithOverride({
                message: [{ type: "text", content: t(prompt) }]
              })
            }
          >
            {t(prompt)}
          </SivoButton>
        </li>
      ))}
    </ul>
  )
}

/**
 * Shared by a failed load, a late answer and a broken chat; they differ only in what the retry
 * does.
 */
function MeetingChatPanelFailure({ onRetry }: { readonly onRetry: () => void }) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  return (
    <div className="p-4">
      <SivoAlert status="danger" title={t("chat_error")}>
        <SivoAlert.SecondaryAction onClick={onRetry}>
          {t("chat_error_retry")}
        </SivoAlert.SecondaryAction>
      </SivoAlert>
    </div>
  )
}

const MeetingChatPanelSkeleton = () => (
  <div aria-busy className="mt-auto flex flex-col gap-2 p-4">
    <SivoSkeleton className="h-4 w-full max-w-55" />
    <SivoSkeleton className="h-4 w-full" />
    <SivoSkeleton className="mt-2 h-24 w-full" />
  </div>
)
