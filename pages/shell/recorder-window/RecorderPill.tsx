/*
 * Draws a recording as one row: dot, name, time, status picture and buttons. What appears depends
 * on the state alone, through the helpers that read `pillActions`, so a change to a state's
 * buttons can also change its dot, its time and its click.
 */
import { formatTime } from "#shared/helpers/values/formatTime.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getStatusContent } from "./getStatusContent.tsx"
import { getStateName, hasDuration, isListening, isSurfaceClickable } from "./pillActions.ts"
import { PillButtons, type PillButtonsProps } from "./PillButtons.tsx"
import { Surface } from "./Surface.tsx"

/** A recording in one line. */
export function RecorderPill({ view, onAction }: PillButtonsProps) {
  const t = useTranslations("recorder.states")
  const { state, duration } = view
  // Narrows `state` for `getStateName`, which does not take "prompt".
  if (!state || state === "prompt") return null
  const name = t(getStateName(state, view))
  // Time and click come together, in the states with a "stop" button. The dot needs "pause", so
  // "paused" shows the time without it. The duration is in seconds: 65 goes to `formatTime` as
  // 65000.
  return (
    <Surface
      label={name}
      onClick={isSurfaceClickable(state) ? () => onAction("view_transcript") : null}
      className="mx-auto flex h-10 w-max max-w-full items-center gap-2 rounded-card-md px-3 text-ui-sm has-[button]:pe-1.5"
    >
      {isListening(state) && <span className="size-2 shrink-0 rounded-full bg-ribbon" />}
      {/* Two lines fit in: some languages need them to say it. */}
      <span role="status" className="line-clamp-2 leading-4 font-medium">
        {name}
      </span>
      {hasDuration(state) && <span className="text-muted">{formatTime(duration * 1000)}</span>}
      {getStatusContent(view)}
      <span className="ms-1 flex shrink-0 items-center gap-0.5 empty:hidden">
        <PillButtons view={view} onAction={onAction} />
      </span>
    </Surface>
  )
}
