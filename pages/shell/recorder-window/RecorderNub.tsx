import { useState } from "react"
import type { PillState } from "#shared/desktop/recording/states.ts"
import { formatTime } from "#shared/helpers/values/formatTime.ts"
import { cn } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getStateName, isListening, isSurfaceClickable } from "./pillActions.ts"
import { PillButtons, type PillButtonsProps } from "./PillButtons.tsx"
import type { PillView } from "./PillStore.ts"
import { QuestionCard } from "./QuestionCard.tsx"
import { StatusContent } from "./StatusContent.tsx"
import { Surface } from "./Surface.tsx"

/** While these last, nobody has to ask what is going on. */
const silentStates: ReadonlySet<PillState> = new Set([
  "recording",
  "starting",
  "stopping",
  "paused"
])

/** A recording at the edge of the screen. What there is to say stands beside it. */
export function RecorderNub({ view, onAction }: PillButtonsProps) {
  const t = useTranslations("recorder.states")
  const tooltip = useNubTooltip(view)
  const [isPointedAt, setIsPointedAt] = useState(false)
  const { state, levels } = view
  if (!state || state === "prompt") return null
  const isQuestion = state === "auto_end_confirmation"
  return (
    // The window has its room for words on the left, in every language.
    <div className="flex h-full items-center justify-end gap-2 rtl:flex-row-reverse">
      {isQuestion ? (
        <div className="h-24 min-w-0 flex-1">
          <QuestionCard view={view} onAction={onAction} />
        </div>
      ) : (
        (isPointedAt || !silentStates.has(state)) && (
          <div
            data-window-part
            role="tooltip"
            className="min-w-0 rounded-card-md border border-darker bg-overlay px-2 py-1 text-ui-xs"
          >
            {tooltip}
          </div>
        )
      )}
      <div
        className="h-full shrink-0"
        onPointerEnter={() => setIsPointedAt(true)}
        onPointerLeave={() => setIsPointedAt(false)}
      >
        <Surface
          label={t(getStateName(state, levels))}
          onClick={isSurfaceClickable(state) ? () => onAction("view_transcript") : null}
          className="flex h-full w-12 flex-col items-center justify-between rounded-card-md py-2"
        >
          <span className="flex size-4 items-center justify-center">
            <span
              className={cn(
                "size-2 rounded-full",
                isListening(state) ? "bg-ribbon" : "bg-inverted opacity-30"
              )}
            />
          </span>
          <NubContent view={view} />
          <span className="flex flex-col items-center">
            <PillButtons view={view} onAction={onAction} />
          </span>
        </Surface>
      </div>
    </div>
  )
}

/** The nub is too narrow for both sides: the louder one shows. */
function NubContent({ view }: { readonly view: PillView }) {
  const { mic, system } = view.levels
  const louder = mic.map((level, band) => Math.max(level, system?.[band] ?? 0))
  return <StatusContent view={{ ...view, levels: { mic: louder, system: system && [] } }} />
}

function useNubTooltip({ state, durationSeconds, levels }: PillView): string {
  const t = useTranslations("recorder")
  if (!state || state === "prompt") return ""
  const label = t(`states.${getStateName(state, levels)}`)
  const time = formatTime(durationSeconds * 1000)
  switch (state) {
    case "recording":
      return `${label} ${time} · ${t("actions.openTranscript")}`
    case "reconnecting":
    case "live_transcript_unavailable":
      return `${label} · ${t("redesign.stillRecording")} ${time}`
    case "max_duration_reached":
      return `${label} · ${t("redesign.saved")}`
    default:
      return label
  }
}
