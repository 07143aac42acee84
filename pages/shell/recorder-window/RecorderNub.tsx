/*
 * Draws the narrow form of a recording: a dot, a moving picture and the buttons in a column, with
 * a tooltip beside them. The view comes from outside; only whether the pointer is over the column
 * is kept here. The tooltip shows while it is, and without it in the states that are not in
 * `silentStates`, such as "success".
 */
import { useState } from "react"
import type { PillState } from "#shared/desktop/recording/states.ts"
import { formatTime } from "#shared/helpers/values/formatTime.ts"
import { cn } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getNubTooltip } from "./getNubTooltip.ts"
import { getStatusContent } from "./getStatusContent.tsx"
import { Layer } from "./Layer.tsx"
import { getStateName, isListening, isSurfaceClickable } from "./pillActions.ts"
import { PillButtons, type PillButtonsProps } from "./PillButtons.tsx"
import type { PillView } from "./PillStore.ts"
import { PixelCat } from "./PixelCat.tsx"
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
  // Both hooks stand above the early return, because React needs the same hooks on each render.
  const t = useTranslations("recorder")
  const [isPointedAt, setIsPointedAt] = useState(false)
  const { state, duration } = view
  // Prompts have their own card. The check also narrows `state` to what `getStateName` accepts.
  if (!state || state === "prompt") return null
  // "recording" is named "recording_alone" while `systemLevels` is null.
  const label = t(`states.${getStateName(state, view)}`)
  return (
    // The window has its room for words on the left, in every language.
    <div className="flex h-full items-center justify-end gap-2 rtl:flex-row-reverse">
      {(isPointedAt || !silentStates.has(state)) && (
        <div
          data-window-part
          role="tooltip"
          className="min-w-0 rounded-card-md border border-darker bg-overlay px-2 py-1 text-ui-xs"
        >
          {getNubTooltip({ state, label, time: formatTime(duration * 1000), t })}
        </div>
      )}
      <div
        className="h-full shrink-0"
        onPointerEnter={() => setIsPointedAt(true)}
        onPointerLeave={() => setIsPointedAt(false)}
      >
        <Surface
          label={label}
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

/**
 * Merges the two sides into `micLevels` and hands on an empty array as the system's. Null stays
 * null, so the warning triangle still appears when the others cannot be heard.
 */
function NubContent({ view }: { readonly view: PillView }) {
  const isPaused = view.state === "paused"
  // Band by band: mic [0.2, 0.6] and system [0.5, 0.1] become [0.5, 0.6]. The result has as many
  // bands as `micLevels`; a missing system band counts as 0.
  const { micLevels, systemLevels } = view
  // It is too narrow for both sides: the louder one shows.
  const louder = micLevels.map((level, band) => Math.max(level, systemLevels?.[band] ?? 0))
  // Both layers stay mounted so that their opacity can change over, but the cat itself exists only
  // while paused.
  return (
    <span className="relative h-5 w-full">
      <Layer isShown={!isPaused}>
        {getStatusContent({ ...view, micLevels: louder, systemLevels: systemLevels && [] })}
      </Layer>
      <Layer isShown={isPaused}>{isPaused && <PixelCat />}</Layer>
    </span>
  )
}
