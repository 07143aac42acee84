/*
 * Opens a voice session on demand and keeps it in step with the composer: both get it when it
 * opens, and onEnd clears both. Failures to open end in a plain toast, while errors of a running
 * session go through handleError, which may offer a retry.
 */
import { useEffect, useRef, useState } from "react"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { isTransientReadError } from "./isTransientReadError.ts"
import { offerRetry } from "./offerRetry.ts"
import { useAudioRecorder } from "./recorder/useAudioRecorder.ts"
import { trackTranscriptionError } from "./trackTranscriptionError.ts"
import type { VoicedComposer } from "./VoicedComposer.ts"
import type { VoiceSession } from "./VoiceSession.ts"

/** Why the browser gives no microphone. */
const refusals: Readonly<Record<string, "not_allowed" | "no_microphone">> = {
  NotAllowedError: "not_allowed",
  NotFoundError: "no_microphone"
}

/** Writes what somebody says into a composer. */
export function useAudioTranscription(composer: VoicedComposer) {
  const t = useTranslations("Chat.audio")
  const recorder = useAudioRecorder()
  const [session, setSession] = useState<VoiceSession | null>(null)
  const [isOpening, setIsOpening] = useState(false)
  const isGone = useRef(false)
  useEffect(() => {
    // Set again on each mount, because React's StrictMode runs the cleanup once and then the
    // effect anew on the same ref.
    isGone.current = false
    return () => {
      isGone.current = true
    }
  }, [])
  // Runs on unmount, and also after onEnd has set null, so finish may be called on a session that
  // has already ended.
  useEffect(() => () => void session?.finish(), [session])

  function handleError(error: unknown, retry: () => Promise<unknown>): void {
    logFailure("What was said could not be written down", { error })
    trackTranscriptionError(error)
    const status = getErrorHttpStatus(error)
    const isLimitReached = status === 429
    if (!isLimitReached && !isTransientReadError(error)) {
      toast.error(t("errors.unknown"))
      return
    }
    // A 429 gets here even if it does not count as transient. A transient error other than 503
    // reads "unknown" but still offers the retry.
    const reason = isLimitReached ? "limit_reached" : status === 503 ? "busy" : "unknown"
    offerRetry(t(`errors.${reason}`), t("actions.retry"), retry)
  }

  async function start(): Promise<void> {
    const { editor } = composer
    if (!editor || isOpening) return
    setIsOpening(true)
    try {
      // The microphone and all that listens come with the first press.
      const { VoiceSession } = await import("./VoiceSession.ts")
      const session = await VoiceSession.open({
        composer,
        editor,
        recorder,
        onEnd() {
          setSession(null)
          composer.setListening(null)
        },
        onError: handleError,
        onSilence: () =>
          toast({ title: t("nothing_heard.title"), description: t("nothing_heard.description") })
      })
      // The component may unmount while the session opens. No effect cleanup would then know of
      // it, so it is finished here.
      if (isGone.current) void session.finish()
      else {
        setSession(session)
        composer.setListening(session)
        composer.focus()
      }
    } catch (error) {
      logFailure("The microphone could not be opened", { error })
      const refusal = refusals[error instanceof Error ? error.name : ""] ?? "unknown"
      toast.error(t(`errors.${refusal}`))
    } finally {
      setIsOpening(false)
    }
  }
  return { session, isOpening, start }
}
