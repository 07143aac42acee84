/*
 * Shows a cancelled loop as a finished step of the conversation, with its prompt, schedule and id
 * written out as the step's output.
 */
import type { Loop } from "#shared/service/code/sessions.ts"
import { useLocale, useTranslations } from "../../base/i18n/index.ts"
import { formatCronInterval, HarnessStepLine } from "../../talk/steps/index.ts"

interface LoopCancellationFeedbackProps {
  readonly sessionId: string
  readonly loop: Loop
}

/** In the conversation: the user has cancelled a loop, and this is what it was. */
export function LoopCancellationFeedback({ sessionId, loop }: LoopCancellationFeedbackProps) {
  const t = useTranslations("Code")
  const output = formatLoopCancellationDetails(loop, t, useLocale())
  const { id: loopId } = loop
  return (
    <HarnessStepLine
      isLast
      step={{
        id: `loop-cancel:${sessionId}:${loopId}`,
        kind: "cron",
        action: "cancel",
        state: "done",
        loopId,
        output
      }}
    />
  )
}

/**
 * Takes the translator and locale as arguments, so it calls no hook itself. The next run is left
 * out of the type because the text does not use it.
 */
export function formatLoopCancellationDetails(
  { id: loopId, prompt, intervalSeconds, cron }: Omit<Loop, "nextFireAt">,
  t: ReturnType<typeof useTranslations<"Code">>,
  locale: string
): string {
  // A null intervalSeconds is what marks a cron loop: 600 with a null cron takes the interval
  // text.
  const schedule =
    intervalSeconds === null
      ? t("session.loops.cancellation_cron", { cron: cron ?? "" })
      : t("session.loops.cancellation_interval", {
          interval: formatCronInterval(intervalSeconds, locale)
        })
  // Further lines stand under the first one.
  const indented = prompt.replaceAll(/\r?\n/g, "$&  ")
  // By now "a", line break, "b" has become "a", line break, two spaces, "b", with the kind of
  // break kept.
  return t("session.loops.cancellation_details", { prompt: indented, schedule, loopId })
}
