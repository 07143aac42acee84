/*
 * Switches the composer's voice control between a start button and the view of a running session.
 * A click asks the nudge first and then starts. Once the hook hands over a session, that object
 * holds the state, and the view reads it through subscriptions instead of keeping a copy.
 * Finishing is only set off here: the session itself goes on until its words are written.
 */
import { Suspense, useSyncExternalStore } from "react"
import { IconCheck, IconMicrophone, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ListeningMark } from "../../../parts/voice/index.ts"
import { useAudioFeatureStatus } from "./useAudioFeatureStatus.ts"
import { useAudioTranscription } from "./useAudioTranscription.ts"
import { useAudioTranscriptionNudge } from "./useAudioTranscriptionNudge.ts"
import type { VoicedComposer } from "./VoicedComposer.ts"
import type { VoiceSession } from "./VoiceSession.ts"

export interface VoiceInputProps {
  readonly composer: VoicedComposer
  /** Speaking leads to the sign-in. */
  readonly isSignedOut: boolean
}

/** The composer's microphone, and what the bar shows while it is open. */
export function VoiceInput(props: VoiceInputProps) {
  // While something inside suspends, this spot stays empty and the composer around it remains
  // drawn.
  return (
    <Suspense fallback={null}>
      <Microphone {...props} />
    </Suspense>
  )
}

function Microphone({ composer, isSignedOut }: VoiceInputProps) {
  const t = useTranslations("Chat.audio")
  const { audioFeatureStatus } = useAudioFeatureStatus(!isSignedOut)
  const { handleNudgeOnStartTranscription } = useAudioTranscriptionNudge({
    isLoggedIn: !isSignedOut,
    // Called through an arrow because `goToSignIn` is declared as a method and may need its
    // `this`; `focus` is a function property and is handed on as it is.
    goToSignIn: () => composer.goToSignIn()
  })
  const { session, isOpening, start } = useAudioTranscription(composer)
  if (audioFeatureStatus === "disabled") return null
  if (session) return <Listening session={session} onFinish={composer.focus} />
  return (
    <SivoButton
      variant="ghost"
      mode="icon-only"
      icon={IconMicrophone}
      aria-label={t("speak")}
      aria-busy={isOpening}
      onClick={() => {
        // The nudge decides at each click whether speaking may start.
        if (handleNudgeOnStartTranscription().shouldStartTranscription) void start()
      }}
    />
  )
}

interface ListeningProps {
  readonly session: VoiceSession
  /** The button goes, and the person writes on. */
  readonly onFinish: () => void
}

function Listening({ session, onFinish }: ListeningProps) {
  const t = useTranslations("Chat.audio")
  // The session's `subscribe` and getters are arrow fields or kept functions, so they can be
  // passed without their object.
  const isFinishing = useSyncExternalStore(session.subscribe, session.isFinishing)
  // Turns false when the live transcription fails. The hint then says that words come at the end,
  // until finishing begins.
  const hasWords = useSyncExternalStore(session.subscribe, session.hasWords)
  return (
    <>
      <span role="status" className="sr-only">
        {t(isFinishing ? "writing" : "listening")}
      </span>
      <div data-voice className="flex min-w-0 items-center gap-2">
        <ListeningMark readLevel={isFinishing ? null : session.readLevel} />
        {!hasWords && !isFinishing && (
          <span role="status" className="truncate text-ui-sm text-muted">
            {t("words_at_the_end")}
          </span>
        )}
      </div>
      <SivoButton
        variant="secondary"
        mode="icon-only"
        icon={IconCheck}
        aria-label={t("finish")}
        isLoading={isFinishing}
        onClick={() => {
          // Not awaited: the focus returns to the field at once while the last words are still on
          // their way. A second call would get the same promise.
          void session.finish()
          onFinish()
        }}
        className="ms-1 w-8"
      />
    </>
  )
}
